#pragma once
#include "common/contracts/Q9Error.hpp"
#include "runtime/signal/Signal.hpp"
#include "services/platform/PlatformDetails.hpp"
#include "services/platform/PlatformRecords.hpp"

namespace kelo {

using PlatformFriends = List<Q9PlatformFriendVO>;
using InvitableFriends = List<Q9PlatformInvitableFriendVO>;
using ViralActions = List<Q9ViralActionVO>;

// Dialogs that the platform shows, in front of the app. Their answers are maps, empty for a dialog that was closed.
struct FacebookFeedDialogVO {  // answers "post_id"
    String name, caption, description, link, picture, source;
    String actions{};  // further links, as JSON, for platforms whose dialog shows them
};
struct FacebookRequestDialogVO {  // answers "request", its id, and "to", whom it was sent
    String title, message;
    String to;                       // ids, joined by commas; none: its own selector lets the player choose
    String data;                     // comes with the request
    Value filters{}, exclude_ids{};  // whom that selector offers, for platforms whose dialog takes them
};

struct FacebookGraphRequest;

// The platform that a player has logged in with, for one login. Each question has one answer, which may come inside
// the call. By default nobody else is there.
class IPlatformAPI : public rt::Object {
public:
    template <class T>
    using Done = rt::Callback<T, Ref<Q9Error>>;  // the answer, and why it is empty

    explicit IPlatformAPI(Ref<BaseMobilePlatformDetails> details);  // throws when they cannot open a session

    const Ref<BaseMobilePlatformDetails> platformDetails;

    virtual void initialise(const Value& configuration, rt::Callback<Ref<Q9Error>> ready) = 0;

    // From then on
    virtual String platformUserID() const { return _currentUser->platformProfileId; }
    const Ref<Q9PlatformCurrentUserVO>& platformCurrentUser() const { return _currentUser; }
    virtual Ref<rt::Object> outcome() const { return {}; }  // goes to the lobby with the news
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

// A guest is known by the device, and by nobody else.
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
