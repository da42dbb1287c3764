#pragma once
#include <deque>
#include <functional>

#include "services/platform/FacebookGraph.hpp"
#include "services/platform/PlatformAPI.hpp"

namespace kelo {

// Dialogs of one kind that Facebook's app shows. Its answers don't say which dialog they belong to, so each dialog
// waits until the one before it has been answered.
class FacebookDialogs : public rt::Object {
public:
    using Done = IPlatformAPI::Done<Value>;
    FacebookDialogs(Ref<FacebookInterface> facebook, std::string_view type, Value (*read)(const Value&))
        : _facebook(std::move(facebook)), _type(type), _read(read) {}
    void init() override { _facebook->events.add(_type, this, &FacebookDialogs::answered); }

    void open(std::function<void()> show, Done done);

private:
    struct Dialog {
        std::function<void()> show;
        Done done;
    };
    void answered(NxFacebookEvent& event);

    const Ref<FacebookInterface> _facebook;
    const std::string_view _type;
    Value (*const _read)(const Value& answer);
    std::deque<Dialog> _dialogs;  // the first is open
};

// The platform of players who have logged in with Facebook.
class FacebookMobileAPI final : public IPlatformAPI {
public:
    explicit FacebookMobileAPI(const Ref<FacebookMobilePlatformDetails>& details);

    void initialise(const Value& configuration, rt::Callback<Ref<Q9Error>> ready) override;
    void getTokenForBusiness(Done<String> done) override;
    void getAppUserFriends(Done<PlatformFriends> done) override;
    void getNonAppUserFriends(const std::vector<std::string>& excludedIds,
                              Done<InvitableFriends> done) override;
    void getAppRequests(Done<ViralActions> done) override;
    void deleteAppRequestIds(const std::vector<std::string>& ids) override;
    void openDialog(const FacebookFeedDialogVO& dialog, Done<Value> done) override;
    void openDialog(const FacebookRequestDialogVO& dialog, Done<Value> done) override;
    void callGraph(const FacebookGraphRequest& call, Done<Value> done) override {
        _graph->invokeRequest(call, std::move(done));
    }

private:
    bool mayReadFriends() const;
    template <class T>
    void ask(FacebookGraphRequest request, const char* complaint, Done<T> done, T (*read)(const Value&));

    const Ref<FacebookInterface> _facebook;
    const Secret _accessToken;
    const Ref<FacebookDialogs> _feeds, _requests;
    Value _configuration;
    std::optional<FacebookGraph> _graph;
};

}  // namespace kelo
