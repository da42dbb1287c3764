#pragma once
#include "services/console/Request.hpp"
#include "services/platform/FacebookGraph.hpp"
#include "services/platform/PlatformProxy.hpp"

// The lobby's requests to the platform by which the player signed in. A request that refreshes a list has no
// response: the new list is then in the connection, for everybody.

namespace kelo {

class Q9BasePlatformRequest : public Q9BaseRequest {
public:
    void invoke(rt::Core& console) override;

protected:
    using Platform = console::PlatformProxy;
    virtual void ask(Platform& platform, Platform::Answered done) const;  // throws unless it is overridden
};

// The console supports none of these kinds. Invoking one throws.
class FacebookPaymentsDialog final : public Q9BasePlatformRequest {};
class FacebookFriendsDialog final : public Q9BasePlatformRequest {};
class FacebookPayerPromotionDialog final : public Q9BasePlatformRequest {};
class FacebookFQLQuery final : public Q9BasePlatformRequest {};
class FacebookPermissionsRequest final : public Q9BasePlatformRequest {};

class FacebookRefreshAppUserFriendsRequest final : public Q9BasePlatformRequest {
    void ask(Platform& platform, Platform::Answered done) const override {
        platform.refreshAppUserFriends(std::move(done));
    }
};

class FacebookRefreshNonAppUserFriendsRequest final : public Q9BasePlatformRequest {
public:
    explicit FacebookRefreshNonAppUserFriendsRequest(std::vector<std::string> excludedIds = {})
        : _excludedIds(std::move(excludedIds)) {}

private:
    void ask(Platform& platform, Platform::Answered done) const override {
        platform.refreshNonAppUserFriends(_excludedIds, std::move(done));
    }
    const std::vector<std::string> _excludedIds;
};

class FacebookRefreshAppRequests final : public Q9BasePlatformRequest {
    void ask(Platform& platform, Platform::Answered done) const override {
        platform.refreshAppRequests(std::move(done));
    }
};

// Its response is the dialog's answer.
template <class Dialog>
class FacebookDialogRequest final : public Q9BasePlatformRequest {
public:
    explicit FacebookDialogRequest(Dialog dialog) : _dialog(std::move(dialog)) {}

private:
    void ask(Platform& platform, Platform::Answered done) const override {
        platform.openDialog(_dialog, std::move(done));
    }
    const Dialog _dialog;
};

// Any call of Facebook's Graph API. The response is the API's reply; with another platform it is an empty map.
class FacebookOpenGraphRequest final : public Q9BasePlatformRequest {
public:
    explicit FacebookOpenGraphRequest(FacebookGraphRequest call) : _call(std::move(call)) {}

private:
    void ask(Platform& platform, Platform::Answered done) const override {
        platform.callGraph(_call, std::move(done));
    }
    Ref<Q9Error> errorOf(const Value&) const override { return rt::make<Q9Error>(0u, "API Call Failed"); }
    const FacebookGraphRequest _call;
};

using FacebookFeedDialog = FacebookDialogRequest<FacebookFeedDialogVO>;
using FacebookRequestDialog = FacebookDialogRequest<FacebookRequestDialogVO>;

}  // namespace kelo
