#include "features/login/LoginCommands.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/utils/Text.hpp"
#include "features/payments/StorePurchase.hpp"
#include "features/Register.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/app/LaunchInfo.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/machines/LoadManager.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/machines/SlotLoads.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/VipProxy.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/console/Request.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"
#include "services/platform/PlatformDetails.hpp"
#include "shell/growl/GrowlProxy.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/screen/GpuProxy.hpp"
#include "shell/sound/Sounds.hpp"

namespace kelo {

// ---- Signing in

void AbstractLoginCommand::run(const rt::Notification& request) {
    auto& status = core().proxy<ApplicationStatusProxy>();
    status.sigLoginBegins.dispatch();
    status.sigLoginBegins.add(this, [this] { endAll(); });
    core().proxy<ConsoleProxy>().console->events.add(Q9GameEvent::SESSION_RESET, this,
                                                     &AbstractLoginCommand::abandon);
    status.setBootstrapState(BootstrapState::LOGIN_BOOTSTRAP);
    login(request);
}

void AbstractLoginCommand::giveUp(const Ref<NonFatalErrorVO>& reason) {
    endAll();
    core().proxy<ApplicationStatusProxy>().setBootstrapState(BootstrapState::NOT_BOOTSTRAPPING);
    if (!core().proxy<MobileSessionProxy>().isLoggedIn()) {
        if (!reason) return send(NotesViewState::GO_TO_LOGIN_SCREEN);
        reason->onCloseNotificationName = NotesViewState::GO_TO_LOGIN_SCREEN.name;
    }
    if (reason) send(NotesApplication::NON_FATAL_ERROR, reason);
}

void AbstractLoginCommand::populateBasePlatformDetails(BaseMobilePlatformDetails& details) const {
    auto& launch = core().proxy<LaunchInfoProxy>();
    details.utmCampaign = launch.utm.name;
    details.utmContent = launch.utm.content;
    details.utmMedium = launch.utm.medium;
    details.utmSource = launch.utm.source;
    details.launchInfo = launch.getDiscoveryLaunchInfo();
    details.referralUrl = launch.getTuneAdvertiserLaunchInfo();

    auto& device = core().proxy<DeviceProxy>();
    const auto& tools = core().proxy<ToolsExtProxy>().tools;
    details.toolsInterface = tools;
    details.paymentPlatform = device.paymentPlatform;
    details.deviceId = details.guestModePlatformProfileId = tools->getUUID();
    details.deviceToken = device.cloudMessagingRegistrationId;
    details.mobileDevice = details.deviceModel = tools->getDeviceModel();
    details.deviceBrand = tools->getDeviceManufacturer();
    details.advertiserId = device.advertiserInfo ? device.advertiserInfo->id : details.deviceId;
    details.advertiserAdTrackingDisabled =
        device.advertiserInfo && device.advertiserInfo->isLimitedAdTrackingEnabled;
}

void AbstractLoginCommand::initialisePlatform(const Ref<BaseMobilePlatformDetails>& details) {
    auto& console = *core().proxy<ConsoleProxy>().console;
    console.events.add(Q9GameEvent::PLATFORM_READY, this, &AbstractLoginCommand::onPlatformReady);
    console.events.add(Q9GameEvent::ERROR, this, &AbstractLoginCommand::abandon);
    console.initialisePlatformAPI(details);
}

void AbstractLoginCommand::onPlatformReady(Q9GameEvent&) {
    platformReady();
    complete();
}

void AbstractLoginCommand::onLoginComplete(LoginPlatformType platform) {
    auto& data = core().proxy<MobileCachedDataProxy>();
    for (auto key :
         {CachedSetting::CURRENT_LOGIN_PLATFORM_TYPE, CachedSetting::LAST_SUCCESSFUL_LOGIN_PLATFORM_TYPE})
        data.store(key, std::to_string(int(platform)));
}

void GuestLoginCommand::login(const rt::Notification&) {
    send(NotesViewState::SET_LOGIN_SCREEN_LOADING, LoginPlatformType::GUEST);
    auto details = rt::make<GuestMobilePlatformDetails>();
    populateBasePlatformDetails(*details);
    details->platformType =
        getDiscoveryPlatform(LoginPlatformType::GUEST, *core().proxy<DeviceProxy>().paymentPlatform);
    details->applicationId = core().proxy<ConsoleProxy>().getExternalParameter("guestAppId");
    details->apiKey = apiKey();
    details->email = "";
    initialisePlatform(details);
}

rt::String GuestLoginCommand::apiKey() const {
    auto& console = core().proxy<ConsoleProxy>();
    bool isIos = core().proxy<DeviceProxy>().os == DeviceOS::IOS;
    rt::String own = console.getExternalParameter(isIos ? "guestIosApiKey" : "guestAndroidApiKey");
    return own.empty() ? console.getExternalParameter("guestApiKey") : own;
}

void GuestLoginCommand::platformReady() {
    onLoginComplete(LoginPlatformType::GUEST);
    send(NotesGuest::GUEST_LOGIN_COMPLETE);
}

void GetGameSessionCommand::run() {
    core().proxy<ApplicationStatusProxy>().sigLoginBegins.add(this, [this] { endAll(); });
    auto request = rt::make<RefreshSession>();
    request->events.add(Q9GameEvent::COMPLETE, this, &GetGameSessionCommand::answered);
    core().proxy<ConsoleProxy>().invokeRequest(request);
}

void GetGameSessionCommand::answered(Q9GameEvent& event) {
    if (!event.success) return endAll();  // ends the whole sequence; the console has told the player why
    auto& launch = core().proxy<LaunchInfoProxy>();
    launch.resetDiscoveryLaunchInfo();
    launch.resetTuneAdvertiserLaunchInfo();
    launch.resetUtmData();
    complete();
}

void GetGameSessionCompleteCommand::run() {
    send(NotesApplication::BOOTSTRAP_APPLICATION);
}

void ShowLoginScreenCommand::run() {
    send(NotesViewState::GO_TO_LOGIN_SCREEN);
}

namespace {

class GuestLoginMacroCommand : public rt::AsyncMacro {
    void init() override { steps<GuestLoginCommand, GetGameSessionCommand, GetGameSessionCompleteCommand>(); }
};

// Signs the last player in again. A guest always chooses on the login screen.
class CheckForAutoLoginCommand : public rt::Simple<> {
    void run() override {
        auto& data = core().proxy<MobileCachedDataProxy>();
        std::string stored = data.retrieve(CachedSetting::CURRENT_LOGIN_PLATFORM_TYPE);
        if (!StringUtils::trim(stored).empty()) {
            int platform = std::atoi(stored.c_str());
            if (platform == int(LoginPlatformType::FACEBOOK)) send(NotesFacebook::FACEBOOK_LOGIN);
            if (platform == int(LoginPlatformType::HOLLIN)) send(NotesHollin::HOLLIN_AUTHENTICATE, {});
        } else if (data.retrieve(CachedSetting::FACEBOOK_USER_DEP) == "true" ||
                   data.retrieve(CachedSetting::FACEBOOK_USER_DEP2) == "true")
            send(NotesFacebook::FACEBOOK_LOGIN);
    }
};

// ---- Signing out

class ResetStoredPlatformTypeCommand : public rt::Simple<std::optional<bool>> {
    void run(std::optional<bool> isForgotten) override {
        if (isForgotten.value_or(false))
            core().proxy<MobileCachedDataProxy>().store(CachedSetting::CURRENT_LOGIN_PLATFORM_TYPE, "");
    }
};

class ResetSessionCommand : public rt::Simple<> {
    void run() override {
        auto& console = *core().proxy<ConsoleProxy>().console;
        // The session is reset first: this ends the player's steps, which must not go on without the platform.
        console.resetSession();
        console.resetPlatformAPI();
        core().service<ServiceDelegateFactory>()->resetSession({});
    }
};

// Removes the pop-ups and toasts that were meant for this player, so that the next one doesn't see them. Since the
// session is reset by now, closing a pop-up has no further effects.
class RemovePlayersOverlaysCommand : public rt::Simple<> {
    void run() override {
        auto& overlays = core().proxy<OverlayProxy>();
        overlays.removeAllButTheCurrentOverlay();
        const OverlayVO& shown = overlays.activeOverlay();
        if (shown && !shown->outlivesPlayer) overlays.removeActiveOverlay();
        core().proxy<GrowlProxy>().removeAllGrowls();
    }
};

class ResetPlatformProxyCommand : public rt::Simple<> {
    void run() override { core().proxy<mvcplugins::PlatformProxy>().reset(); }
};

class EndBootstrapCommand : public rt::Simple<> {
    void run() override {
        core().proxy<ApplicationStatusProxy>().setBootstrapState(BootstrapState::NOT_BOOTSTRAPPING);
        send(NotesApplication::STOP_APP_VERSION_POLLING);
    }
};

class GuestLogoutMacroCommand : public rt::Macro {
    void init() override { steps<ResetStateOnLogoutMacroCommand, ShowLoginScreenCommand>(); }
};

class GuestRestartMacroCommand : public rt::AsyncMacro {
    void init() override { steps<GuestLogoutMacroCommand, GuestLoginMacroCommand>(); }
};

// ---- Session and network

class RefreshSessionCommand : public rt::Simple<Ref<SessionVO>> {
    void run(Ref<SessionVO> session) override {
        core().service<ServiceDelegateFactory>()->resetSession(std::move(session));
    }
};

class SignalStrengthChangedCommand : public rt::Simple<SignalStrength> {
    void run(SignalStrength signal) override {
        auto& status = core().proxy<ApplicationStatusProxy>();
        status.signalStrength = signal;
        core().proxy<CacheableLoadManagerProxy>().resume();
        // What nobody has asked for must not cost money.
        if (signal.signalType == SignalType::GSM) core().proxy<SlotLoadManagerProxy>().cancelAdvanceLoads();
        if (signal.isOnline())
            core().proxy<OverlayProxy>().withdraw(SlotsMediatorName::NO_SIGNAL_OVERLAY);
        else if (status.isActive && core().proxy<GpuProxy>().assetManagerReady())
            send(NotesShowSlotsOverlay::SHOW_NO_SIGNAL_OVERLAY);
    }
};

}  // namespace

void ResetStateOnLogoutMacroCommand::init() {
    steps<EndBootstrapCommand, ResetStoredPlatformTypeCommand, ResetSessionCommand, ResetLevelProgressCommand,
          ResetVipCommand, RemovePlayersOverlaysCommand, ResetPlatformProxyCommand,
          StopMetaDataTimeoutCommand, StopBonusCounterCommand, ResetPurchasesCommand, StopAllSoundsCommand>();
}

const PlatformNotes& PlatformNotes::of(const MobileSessionProxy& session) {
    static constexpr PlatformNotes BY_LOGIN[] = {
        {NotesGuest::GUEST_LOGOUT.name, NotesGuest::GUEST_RESTART.name},
        {NotesFacebook::FACEBOOK_LOGOUT.name, NotesFacebook::FACEBOOK_RESTART.name},
        {NotesHollin::HOLLIN_LOGOUT.name, NotesHollin::HOLLIN_RESTART.name}};
    bool hasPlatform = bool(session.connection().platformType());
    return BY_LOGIN[std::size_t(hasPlatform ? loginOf(session.platform()) : LoginPlatformType::GUEST)];
}

void registerLogin(rt::Core& core) {
    // The bootstrap replaces this factory by one that knows the servers.
    core.provide<ServiceDelegateFactory>(rt::make<ServiceDelegateFactory>(nullptr, 0));
    core.bind<CheckForAutoLoginCommand>(NotesApplication::CHECK_FOR_AUTO_LOGIN);
    core.bind<GuestLoginMacroCommand>(NotesGuest::GUEST_LOGIN);
    core.bind<GuestLogoutMacroCommand>(NotesGuest::GUEST_LOGOUT);
    core.bind<GuestRestartMacroCommand>(NotesGuest::GUEST_RESTART);
    core.bind<ResetSessionCommand>(NotesApplication::RESET_SESSION);
    core.bind<RefreshSessionCommand>(NotesAMFService::SESSION_REFRESHED);
    core.bind<SignalStrengthChangedCommand>(NotesToolsExt::SIGNAL_STRENGTH_CHANGED);
}

}  // namespace kelo
