#include "features/social/FacebookServices.hpp"

#include "common/logger/Log.hpp"
#include "runtime/app/App.hpp"
#include "runtime/loop/Loop.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/platform/PlatformRecords.hpp"

namespace kelo {

namespace {

using Event = NxFacebookEvent;

// Base of the services: listens to the device's events until the service has its answer.
template <class Interface>
class FacebookService : public Interface {
protected:
    FacebookInterface& ask() {
        FacebookInterface& facebook = *this->core().template proxy<FacebookExtProxy>().facebookExt;
        for (auto type : {Event::TYPE_SESSION_LIFECYCLE, Event::TYPE_ERROR})
            facebook.events.add(type, this, &FacebookService::answered);
        return facebook;
    }
    // Sets a time limit once the player has returned from the network's dialog, because the device may never report
    // the result.
    void endSoonAfterReturn() {
        rt::app().sigActivate.once(this, [this] { endSoon(); });
    }
    void endSoon() {
        constexpr rt::Ms PATIENCE = 10_s;
        rt::loop().after(this, PATIENCE, [this] { stayedSilent(); });
    }
    virtual void answered(Event& event) = 0;
    virtual void stayedSilent() = 0;
};

class FacebookLoginService final : public FacebookService<IFacebookLoginService> {
    void login(const String& applicationId, const Texts& permissions) override {
        endSoonAfterReturn();
        ask().loginWithFB(applicationId, permissions);
    }
    void answered(Event& event) override {
        const bool isLifecycle = event.type == Event::TYPE_SESSION_LIFECYCLE;
        if (isLifecycle && event.subtype == Event::SUBTYPE_ACCESS_TOKEN)
            return finish({Secret(event.extraparam.text()), {}});
        // The login is still going on.
        if (isLifecycle && event.subtype != Event::SUBTYPE_ERROR_AUTHORIZATION) return;
        fail(codeOf(event.subtype), event.extraparam.text());
    }
    void stayedSilent() override { fail(FacebookLoginError::UNKNOWN, "no answer"); }
    static FacebookLoginError::Code codeOf(FacebookSubtype subtype) {
        switch (subtype) {
            case Event::SUBTYPE_ERROR_USER_CANCEL: return FacebookLoginError::USER_CANCELLED;
            case Event::SUBTYPE_ERROR_AUTHORIZATION: return FacebookLoginError::AUTHENTICATION_FAILED;
            case Event::SUBTYPE_CLOSE: return FacebookLoginError::SESSION_CLOSED;
            default: return FacebookLoginError::UNKNOWN;
        }
    }
    void fail(FacebookLoginError::Code code, const std::string& text) {
        finish({{}, rt::make<FacebookLoginError>(code, text)});
    }
    void finish(const FacebookLoginOutcome& outcome) {
        endAll();
        if (outcome.error) logger<FacebookLoginService>().warning(outcome.error->toString());
        sigComplete.dispatch(outcome);
    }
};

class FacebookLogoutService final : public FacebookService<IFacebookLogoutService> {
    void logout() override {
        endSoon();
        ask().logoutFromFB();
    }
    void answered(Event& event) override {
        const bool isClosed =
            event.type == Event::TYPE_SESSION_LIFECYCLE && event.subtype == Event::SUBTYPE_CLOSE;
        const bool isSecret = event.subtype == Event::SUBTYPE_ACCESS_TOKEN;
        finish(isClosed ? nullptr : unsuccessful(isSecret ? "signed in again" : event.extraparam.toText()));
    }
    void stayedSilent() override { finish(unsuccessful("no answer")); }
    static Ref<Q9Error> unsuccessful(const std::string& reason) {
        constexpr unsigned CODE = 10000;
        return rt::make<Q9Error>(CODE,
                                 "FacebookLogoutService::Facebook logout unsuccessful [" + reason + "]");
    }
    void finish(const Ref<Q9Error>& error) {
        endAll();
        if (error) logger<FacebookLogoutService>().warning(error->text());
        sigComplete.dispatch({error});
    }
};

bool isDecided(const Event& event) {
    return event.type == Event::TYPE_ERROR || event.subtype == Event::SUBTYPE_ACCESS_TOKEN ||
           event.subtype == Event::SUBTYPE_CLOSE || event.subtype == Event::SUBTYPE_ERROR_AUTHORIZATION;
}

// Reports which permissions the player has granted by the end of the dialog, whatever the last event was.
template <class Interface>
class PermissionsRequestService final : public FacebookService<Interface> {
    void requestPermissions(const FacebookInterface::Texts& permissions) override {
        _wanted = permissions;
        if (_wanted.empty()) return finish();
        this->endSoonAfterReturn();
        FacebookInterface& facebook = this->ask();
        if constexpr (std::is_same_v<Interface, IPublishPermissionsRequestService>)
            facebook.requestPublishPermissions(permissions);
        else
            facebook.requestReadPermissions(permissions);
    }
    void answered(Event& event) override {
        if (isDecided(event)) finish();
    }
    void stayedSilent() override { finish(); }
    void finish() {
        this->endAll();
        rt::Core& core = this->core();
        const auto granted = UserPermissions::fromPermissionsArray(
            core.proxy<FacebookExtProxy>().facebookExt->getPermissions());
        if (auto user = core.proxy<mvcplugins::PlatformProxy>().currentUser()) user->permissions = granted;
        this->sigComplete.dispatch({std::all_of(_wanted.begin(), _wanted.end(), [&](const std::string& name) {
            return granted.hasPermission(name);
        })});
    }
    FacebookInterface::Texts _wanted;
};

}  // namespace

void provideFacebookServices(rt::Core& lobby) {
    lobby.provide<IFacebookLoginService, FacebookLoginService>();
    lobby.provide<IFacebookLogoutService, FacebookLogoutService>();
    lobby
        .provide<IReadPermissionsRequestService, PermissionsRequestService<IReadPermissionsRequestService>>();
    lobby.provide<IPublishPermissionsRequestService,
                  PermissionsRequestService<IPublishPermissionsRequestService>>();
}

}  // namespace kelo
