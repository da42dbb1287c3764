#include "features/social/FacebookLogin.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "features/social/FacebookServices.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/app/DeviceProxy.hpp"
#include "runtime/loop/Loop.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/platform/PlatformDetails.hpp"
#include "services/platform/PlatformRecords.hpp"

namespace kelo {

using rt::make;

// ---- Signing in

void FacebookLoginCommand::login(const rt::Notification&) {
    const auto& facebook = core().proxy<FacebookExtProxy>().facebookExt;
    if (!facebook->isSupported())
        return giveUp(make<NonFatalErrorVO>("Facebook Ext does not support running on this device"));
    send(NotesViewState::SET_LOGIN_SCREEN_LOADING, LoginPlatformType::FACEBOOK);

    // Everything but the token is filled in now. The network's dialog takes the player out of the app, which then
    // forgets the link that had opened it.
    auto& console = core().proxy<ConsoleProxy>();
    _details = make<FacebookMobilePlatformDetails>();
    populateBasePlatformDetails(*_details);
    _details->platformType =
        getDiscoveryPlatform(LoginPlatformType::FACEBOOK, *core().proxy<DeviceProxy>().paymentPlatform);
    _details->applicationId = console.getExternalParameter("facebookAppId");
    _details->apiKey = console.getExternalParameter("facebookApiKey");
    _details->facebookInterface = facebook;

    auto service = core().service<IFacebookLoginService>();
    service->sigComplete.once(this, &FacebookLoginCommand::answered);
    service->login(_details->applicationId,
                   {std::string(UserPermissions::EMAIL), std::string(UserPermissions::USER_BIRTHDAY),
                    std::string(UserPermissions::USER_FRIENDS)});
}

void FacebookLoginCommand::answered(const FacebookLoginOutcome& outcome) {
    constexpr rt::Ms PAUSE = 1_s;  // until the network's dialog has disappeared
    if (outcome.success()) {
        const auto& session = core().proxy<MobileSessionProxy>();
        const rt::String ofTester =
            session.debugToolsEnabled() ? session.getExternalParam("facebookAccessToken") : rt::String();
        _details->accessToken = ofTester.empty() ? outcome.accessToken : Secret(ofTester);
        return initialisePlatform(_details);
    }
    if (outcome.userCancelled()) return giveUp();
    const char* message = messageOf(outcome.error->text());
    rt::loop().after(this, PAUSE, [this, message] { giveUp(make<NonFatalErrorVO>(message)); });
}

const char* FacebookLoginCommand::messageOf(const std::string& trouble) const {
    if (trouble == AndroidFacebookEvent::CODE_SESSION_CLOSED_LOGIN_FAILED)
        return core().proxy<DeviceProxy>().os == DeviceOS::IOS ? "_facebookAuthoriseInSettings"
                                                               : "_facebookCheckLoggedIn";
    return core().proxy<ApplicationStatusProxy>().signalStrength.isOnline() ? "_facebookLoginError"
                                                                            : "_fatalErrorServiceConnection";
}

void FacebookLoginCommand::platformReady() {
    onLoginComplete(LoginPlatformType::FACEBOOK);
    core().proxy<ApplicationStatusProxy>().retryingFailedFacebookLogin = false;
    send(NotesFacebook::FACEBOOK_LOGIN_COMPLETE);
}

namespace {

// Ends the device's session with the network, which may take a while.
class FacebookLogoutCommand : public rt::Async<> {
    void run() override {
        auto service = core().service<IFacebookLogoutService>();
        service->sigComplete.once(this, [this] { complete(); });  // a failed logout needs no other treatment
        service->logout();
    }
};

// A session that is still open on the device lets everybody in. So it ends if somebody has played in another way since,
// if it has been refused, and on iOS always, since a login would find the old session there. This is already a part of
// the login, so whatever ends a login ends this, too.
class EndOldFacebookSessionCommand : public AbstractLoginCommand {
    void login(const rt::Notification&) override {
        const std::string last = core().proxy<MobileCachedDataProxy>().retrieve(
            CachedSetting::LAST_SUCCESSFUL_LOGIN_PLATFORM_TYPE);
        const bool isOwn = last.empty() || last == std::to_string(int(LoginPlatformType::FACEBOOK));
        const bool mayGoOn = isOwn && !core().proxy<ApplicationStatusProxy>().retryingFailedFacebookLogin &&
                             core().proxy<DeviceProxy>().os != DeviceOS::IOS;
        if (mayGoOn || !core().proxy<FacebookExtProxy>().isLoggedIn()) return complete();
        send(NotesViewState::SET_LOGIN_SCREEN_LOADING, LoginPlatformType::FACEBOOK);
        auto service = core().service<IFacebookLogoutService>();
        service->sigComplete.once(this, [this, isOwn] {
            const bool isOpenToOthers = !isOwn && core().proxy<FacebookExtProxy>().isLoggedIn();
            isOpenToOthers ? giveUp(make<NonFatalErrorVO>("_facebookLoginError")) : complete();
        });
        service->logout();
    }
};

class RestoreImmersiveModeCommand : public rt::Simple<> {  // the network's dialog may have ended that mode
    void run() override { send(NotesApplication::CHECK_IMMERSIVE_MODE_STATUS); }
};

class FacebookLoginMacroCommand : public rt::AsyncMacro {
    void init() override {
        steps<EndOldFacebookSessionCommand, FacebookLoginCommand, GetGameSessionCommand,
              RestoreImmersiveModeCommand, GetGameSessionCompleteCommand>();
    }
};

// ---- Signing out, and in again

// The player's state is reset before the slow logout, so that a login which begins in the meantime keeps its own state.
class FacebookLogoutMacroCommand : public rt::AsyncMacro {
    void init() override {
        steps<ResetStateOnLogoutMacroCommand, ShowLoginScreenCommand, FacebookLogoutCommand>();
    }
};

// Also connects a guest. The servers recognise the guest by the device and transfer what the guest had to the new
// account.
class FacebookRestartMacroCommand : public rt::AsyncMacro {
    void init() override {
        steps<ResetStateOnLogoutMacroCommand, ShowLoginScreenCommand, FacebookLoginMacroCommand>();
    }
};

class StashFacebookRetryingLoginCommand : public rt::Simple<> {
    void run() override { core().proxy<ApplicationStatusProxy>().retryingFailedFacebookLogin = true; }
};

class FacebookRetryLoginMacroCommand : public rt::AsyncMacro {
    void init() override { steps<StashFacebookRetryingLoginCommand, FacebookRestartMacroCommand>(); }
};

}  // namespace

void bindFacebookLogin(rt::Core& core) {
    provideFacebookServices(core);
    core.bind<FacebookLoginMacroCommand>(NotesFacebook::FACEBOOK_LOGIN);
    core.bind<FacebookLogoutMacroCommand>(NotesFacebook::FACEBOOK_LOGOUT);
    core.bind<FacebookRestartMacroCommand>(NotesFacebook::FACEBOOK_RESTART);
    core.bind<FacebookRestartMacroCommand>(NotesFacebook::FACEBOOK_CONNECT_FROM_GUEST);
    core.bind<FacebookRetryLoginMacroCommand>(NotesFacebook::FACEBOOK_RETRY_LOGIN);
}

}  // namespace kelo
