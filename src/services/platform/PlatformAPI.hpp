#pragma once
#include "common/contracts/Q9Error.hpp"
#include "runtime/signal/Signal.hpp"
#include "services/platform/PlatformDetails.hpp"
#include "services/platform/PlatformRecords.hpp"

namespace kelo {

using PlatformFriends = List<Q9PlatformFriendVO>;
using InvitableFriends = List<Q9PlatformInvitableFriendVO>;
using ViralActions = List<Q9ViralActionVO>;

// Dialogs that the platform shows above the app. Their answer is a map, empty if the player closed the dialog.
struct FacebookFeedDialogVO {  // the answer has the "post_id"
    String name, caption, description, link, picture, source;
    String actions{};  // further links, as JSON, for platforms whose dialog shows them
};
struct FacebookRequestDialogVO {  // the answer has the id of the "request" and the ids that it was sent "to"
    String title, message;
    String to;                       // ids, joined by commas; none: its own selector lets the player choose
    String data;                     // comes with the request
    Value filters{}, exclude_ids{};  // limit that selector, on platforms whose dialog supports it
};

struct FacebookGraphRequest;

// The platform that the player logs in with. Each login has an object of its own. Each call gets one answer, which
// may come before the call returns. The defaults suit a platform without friends: all their answers are empty.
class IPlatformAPI : public rt::Object {
public:
    template <class T>
    using Done = rt::Callback<T, Ref<Q9Error>>;  // the answer, and the error if there is none

    explicit IPlatformAPI(Ref<BaseMobilePlatformDetails> details);  // throws when a detail is missing

    const Ref<BaseMobilePlatformDetails> platformDetails;

    virtual void initialise(const Value& configuration, rt::Callback<Ref<Q9Error>> ready) = 0;

    // Only after `ready` was called without an error
    virtual String platformUserID() const { return _currentUser->platformProfileId; }
    const Ref<Q9PlatformCurrentUserVO>& platformCurrentUser() const { return _currentUser; }
    virtual Ref<rt::Object> outcome() const { return {}; }  // sent to the lobby with PLATFORM_READY
    virtual void getTokenForBusiness(Done<String> done) { done({}, {}); }
    virtual void getAppUserFriends(Done<PlatformFriends> done) { done({}, {}); }
    virtual void getNonAppUserFriends(const std::vector<std::string>& /*excludedIds*/,
                                      Done<InvitableFriends> done) {
        done({}, {});
    }
    virtual void getAppRequests(Done<ViralActions> done) { done({}, {}); }
    virtual void deleteAppRequestIds(const std::vector<std::string>&) {}
    virtual void openDialog(const FacebookFeedDialogVO&, Done<Value> done) { done(Value::map(), {}); }
    virtual void openDialog(const FacebookRequestDialogVO&, Done<Value> done) { done(Value::map(), {}); }
    virtual void callGraph(const FacebookGraphRequest&, Done<Value> done) { done(Value::map(), {}); }

protected:
    Ref<Q9PlatformCurrentUserVO> _currentUser;
};

// A guest has no account: the device's id identifies the player.
class GuestMobileAPI final : public IPlatformAPI {
public:
    explicit GuestMobileAPI(const Ref<GuestMobilePlatformDetails>& details);
    void initialise(const Value&, rt::Callback<Ref<Q9Error>> ready) override { ready({}); }
    String platformUserID() const override { return platformDetails->deviceId; }
};

namespace PlatformFactory {
Ref<IPlatformAPI> create(const Ref<BaseMobilePlatformDetails>& details);
}

}  // namespace kelo
