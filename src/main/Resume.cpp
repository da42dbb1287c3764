#include "main/Resume.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "features/account/AccountCommands.hpp"
#include "features/comps/Comps.hpp"
#include "features/dailyspin/DailySpin.hpp"
#include "features/lobby/Navigation.hpp"
#include "features/login/LoginCommands.hpp"
#include "features/messages/MOTDOverlay.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/payments/StorePurchase.hpp"
#include "features/posts/OpenGifts.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "features/social/FacebookLogin.hpp"
#include "features/social/MergePrompt.hpp"
#include "features/tracking/Tracking.hpp"
#include "main/AppVersion.hpp"
#include "main/Bootstrap.hpp"
#include "main/LaunchCommands.hpp"
#include "main/LoadGameSpecification.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/app/LaunchInfo.hpp"
#include "model/awards/Achievements.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/machines/LoadManager.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/Balance.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "services/native/HockeyAppInterface.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/sound/Sounds.hpp"

// When the player returns, the app first asks whether the service is open to this version. Then it runs one of three
// sequences: a light activation, which starts again what was stopped when the player left; a re-sync, which also
// loads the player's data again; or, if a link has brought the player here, a new session followed by a re-sync.

namespace kelo {

namespace {

class DisableInteractionCommand : public rt::Simple<> {
    void run() override { send(NotesApplication::DISABLE_APPLICATION_INTERACTION); }
};
class EnableInteractionCommand : public rt::Simple<> {
    void run() override { send(NotesApplication::ENABLE_APPLICATION_INTERACTION); }
};

// A sequence during which a glass keeps the player from touching anything. If a step fails, the glass goes, so that
// the player can answer the error message.
class BehindGlass : public rt::AsyncMacro {
protected:
    void onClose() override {
        if (pending()) send(NotesApplication::ENABLE_APPLICATION_INTERACTION);
    }
};

// ---- The light activation

class CheckImmersiveModeStatusCommand : public rt::Simple<> {
    void run() override {
        auto& tools = *core().proxy<ToolsExtProxy>().tools;
        if (!tools.isImmersiveModeSupported() || tools.isInImmersiveMode()) return;
        logger<CheckImmersiveModeStatusCommand>().info("Resetting immersive mode");
        tools.setImmersiveMode(true);
    }
};

class ResumeHockeyAppCommand : public rt::Simple<> {
    void run() override { core().proxy<HockeyAppExtProxy>().checkForCrashes(); }
};

class NotifySlotCommand : public rt::Simple<> {
public:
    explicit NotifySlotCommand(const char* event) : _event(event) {}

private:
    void run() override { core().proxy<MobileActiveSlotModuleProxy>().sendDataToSlotModule(_event); }
    const char* const _event;
};

class ActivateMacroCommand : public rt::Macro {
    void init() override {
        step<NotifySlotCommand>("ApplicationActivated");
        steps<StartAppVersionTimeoutCommand, StartTrackingCommand, StartPaymentsDataTimeoutCommand,
              StartBonusCounterCommand, ShowStoredPaymentErrorCommand, CheckBalanceForMergePromptCommand,
              CheckForPendingMergePromptCommand, CheckImmersiveModeStatusCommand, ResumeHockeyAppCommand,
              TrackLaunchInfoCommand, CheckForOpenGiftClaimCommand, CheckForDeeplinkCommand>();
    }
};

// ---- The re-sync

class ActivatedBootstrapStartCommand : public rt::Simple<> {
    void run() override {
        core().proxy<ApplicationStatusProxy>().setBootstrapState(BootstrapState::ACTIVATION_BOOTSTRAP);
    }
};

// Without a network, the player is told so once and goes on. The re-sync then waits for the profile, since the day's prize
// and other gifts come with it. The next return begins anew, unless it is one from the store.
class ReloadPlayerProfileCommand : public AwaitPlayerProfileCommand {
    void giveUp(const Ref<Q9Error>& error) override {
        AwaitPlayerProfileCommand::giveUp(error);
        if (std::exchange(_isTold, true)) return;
        rt::app().sigActivate.add(this, [this] {
            if (core().proxy<ApplicationStatusProxy>().isIdle()) endAll();
        });
        core().proxy<ApplicationStatusProxy>().setBootstrapState(BootstrapState::NOT_BOOTSTRAPPING);
        send(NotesApplication::NON_FATAL_ERROR, error);
    }
    bool _isTold = false;
};

// The player may go on playing a slot during the re-sync. The level is then newer than the loaded profile's. If the player
// has left during a spin, its coins, level and awards come when the slot has shown it, and not yet with the profile.
class UpdateProgressCommand : public MobileInitPlayerLevelCommand {
    void run() override {
        const auto& loaded = core().proxy<PlayerProfileProxy>();
        const auto& slots = core().proxy<MobileActiveSlotModuleProxy>();
        if (loaded.hasPlayedSince || slots.hasMissedAnswer()) return;
        if (slots.isShowingSpin()) {
            auto& balance = core().proxy<BalanceProxy>();
            return balance.updateCoins(balance.counted());  // a change, so the server is asked after the spin
        }
        MobileInitPlayerLevelCommand::run();
        // Announces no awards: the player has won them on another device, which has done so.
        core().proxy<AchievementsProxy>().achievementsMap()->updateUnlockProgress(
            loaded.playerProfile()->PlayerAchievements);
    }
};

// Resets the state at the end, even after a failure.
class ActivateAndSyncAsyncCommand : public rt::AsyncMacro {
    void init() override {
        steps<ActivatedBootstrapStartCommand, ActivateMacroCommand, ReloadPlayerProfileCommand>();
        step<ActivatedBootstrapStartCommand>();  // again, since waiting for a late profile counts as idle
        steps<CheckIfDailyActiveUserCommand, CheckGameSpecificationVersionCommand, UpdateProgressCommand,
              LoadVipDataCommand, MobileProcessPurchasesDelayedCommand, MobileLoadLobbyMetaDataCommand,
              UpdateBonusAllocationDetailsCommand, MobileLoadPaymentsDataCommand, CheckForCompGiftsCommand,
              ClaimDailySpinIfAvailableCommand, MobileLoadMOTDDataCommand, DisplayMOTDMessagesCommand,
              StoreLastFullProfileSyncCommand>();
    }
    void onClose() override {
        auto& status = core().proxy<ApplicationStatusProxy>();
        status.deactivatedState = DeactivatedState::NONE;
        // No login has begun in the meantime.
        if (status.bootstrapState() == BootstrapState::ACTIVATION_BOOTSTRAP)
            status.setBootstrapState(BootstrapState::NOT_BOOTSTRAPPING);
    }
};

// ---- A new session

// If there is none, the player goes on with the old one.
template <class Login>
class RenewSessionCommand : public BehindGlass {
    void init() override {
        steps<DisableInteractionCommand, Login, GetGameSessionCommand, EnableInteractionCommand>();
    }
    void onClose() override {
        BehindGlass::onClose();
        const rt::Core& core = this->core();
        if (!pending() || core.closed()) return;
        core.proxy<LaunchInfoProxy>().resetUtmData();  // or each return would begin a sign-in
        auto& status = core.proxy<ApplicationStatusProxy>();
        if (status.bootstrapState() == BootstrapState::LOGIN_BOOTSTRAP)
            status.setBootstrapState(BootstrapState::NOT_BOOTSTRAPPING);
        if (!status.isActive || !core.proxy<MobileSessionProxy>().isLoggedIn()) return;
        send(NotesApplication::ACTIVATE);
    }
};

template <class Login>
class ActivateWithSessionRefreshCommand : public rt::AsyncMacro {
    void init() override { steps<RenewSessionCommand<Login>, ActivateAndSyncAsyncCommand>(); }
};

// ---- Coming back

class ResumeOverlayProxyCommand : public rt::Simple<> {
    void run() override { core().proxy<OverlayProxy>().pauseOverlayDisplay(false); }
};

// This device activates the app while the lock screen still covers it.
bool isLockedKindle(const ToolsInterface& tools) {
    return tools.isDeviceLocked() && isFromAmazon(tools);
}

// Shows the app before the service has answered. Otherwise the player would see a black window until then.
class ShowApplicationCommand : public rt::Simple<> {
    void run() override {
        if (!isLockedKindle(*core().proxy<ToolsExtProxy>().tools)) send(NotesGpu::START_GPU);
    }
};

class ApplicationActivatedCommand : public rt::Simple<> {
    void run() override {
        auto& status = core().proxy<ApplicationStatusProxy>();
        if (!status.isInForeground()) return;  // the player has left again in the meantime
        if (isLockedKindle(*core().proxy<ToolsExtProxy>().tools)) {
            logger<ApplicationActivatedCommand>().info(
                "Detected locked Kindle device. Preventing activation");
            return status.monitorKindleLockedState();
        }
        status.isActive = true;
        send(NotesGpu::START_GPU);  // for a device that was locked until now
        send(NotesApplication::CHECK_FOR_LAUNCH_INFO);
        GameState screen = core().proxy<ViewStateProxy>().gameState();
        if (screen == GameState::STARTUP || !core().proxy<AppVersionProxy>().isValid()) return;
        if (screen == GameState::LOGIN) return;
        resume(status);
        countReturn();
    }
    void resume(ApplicationStatusProxy& status) {
        constexpr rt::Ms PROFILE_SYNC_MINIMUM_DELAY = 120_s;
        auto& launch = core().proxy<LaunchInfoProxy>();
        // The dialog of the social network leads out of the app while the player signs in.
        const bool isSigningIn = status.bootstrapState() == BootstrapState::LOGIN_BOOTSTRAP;
        if ((launch.hasUtmData() && !isSigningIn) ||
            (status.isIdle() && launch.forceRediscoveryForLaunchInfo()))
            return refreshSession();
        const rt::Ms age = rt::loop().turnMs() - status.lastProfileSyncronizationTime();
        if (status.isIdle() && age > PROFILE_SYNC_MINIMUM_DELAY)
            return send(NotesApplication::ACTIVATE_AND_SYNC);
        send(NotesApplication::ACTIVATE);
        status.deactivatedState = DeactivatedState::NONE;
    }
    void refreshSession() const {  // signs the same player in again
        auto& session = core().proxy<MobileSessionProxy>();
        if (session.isHollinUser())
            return send(NotesHollin::ACTIVATE_WITH_HOLLIN_SESSION,
                        core().proxy<HollinLoginProxy>().credentials());
        send(session.isFacebookUser() ? NotesFacebook::ACTIVATE_WITH_FACEBOOK_SESSION
                                      : NotesGuest::ACTIVATE_WITH_GUEST_SESSION);
    }
    void countReturn() const {  // a player who keeps coming back may be asked for a rating
        constexpr int RETURNS = 5;
        constexpr unsigned LEVEL = 12;
        auto& session = core().proxy<MobileSessionProxy>();
        if (++session.minimiseMaximiseCounter >= RETURNS && !session.isRateUsDisplayed &&
            core().proxy<PlayerProfileProxy>().playerProfile()->Level >= LEVEL)
            session.isAllowedToShowRateUs = true;
    }
};

class ApplicationActivatedMacroCommand : public BehindGlass {
    void init() override {
        steps<DisableInteractionCommand, ShowApplicationCommand, ResumeOverlayProxyCommand,
              LoadAppVersionCommand, EnableInteractionCommand, ApplicationActivatedCommand,
              ResumeLoadManagerCommand>();
    }
};

// ---- Leaving

class PauseOverlayProxyCommand : public rt::Simple<> {
    void run() override { core().proxy<OverlayProxy>().pauseOverlayDisplay(true); }
};

// A Kindle Fire can't restore a running slot after a return, so the player goes back to the lobby.
class GoToLobbyByDeviceCommand : public rt::Simple<> {
    void run() override {
        if (isKindleFire(*core().proxy<ToolsExtProxy>().tools) &&
            core().proxy<MobileActiveSlotModuleProxy>().performedHandshake())
            send(NotesViewState::GO_TO_LOBBY_SCREEN);
    }
};

class DisableHockeyAppCommand : public rt::Simple<> {
    void run() override { core().proxy<HockeyAppExtProxy>().disable(); }
};

class DeactivateCommand : public rt::Macro {
    void init() override {
        step<NotifySlotCommand>("ApplicationDeactivated");
        steps<ResetLaunchInfoCommand, DeactivateTrackingCommand, StopBonusCounterCommand,
              PauseLoadManagerCommand, PauseOverlayProxyCommand, StopAllSoundsCommand,
              GoToLobbyByDeviceCommand, DisableHockeyAppCommand>();
    }
};

class ApplicationDeactivatedCommand : public rt::Simple<> {
    void run() override {
        core().proxy<ApplicationStatusProxy>().isActive = false;
        send(NotesGpu::STOP_GPU);
        GameState screen = core().proxy<ViewStateProxy>().gameState();
        if (screen != GameState::STARTUP && screen != GameState::LOGIN) send(NotesApplication::DEACTIVATE);
    }
};

}  // namespace

void bindResume(rt::Core& core) {
    core.bind<ApplicationActivatedMacroCommand>(NotesApplication::APPLICATION_ACTIVATED);
    core.bind<ActivateMacroCommand>(NotesApplication::ACTIVATE);
    core.bind<ActivateAndSyncAsyncCommand>(NotesApplication::ACTIVATE_AND_SYNC);
    core.bind<ActivateWithSessionRefreshCommand<GuestLoginCommand>>(NotesGuest::ACTIVATE_WITH_GUEST_SESSION);
    core.bind<ActivateWithSessionRefreshCommand<FacebookLoginCommand>>(
        NotesFacebook::ACTIVATE_WITH_FACEBOOK_SESSION);
    core.bind<ActivateWithSessionRefreshCommand<HollinPlatformLoginCommand>>(
        NotesHollin::ACTIVATE_WITH_HOLLIN_SESSION);
    core.bind<CheckImmersiveModeStatusCommand>(NotesApplication::CHECK_IMMERSIVE_MODE_STATUS);
    core.bind<ApplicationDeactivatedCommand>(NotesApplication::APPLICATION_DEACTIVATED);
    core.bind<DeactivateCommand>(NotesApplication::DEACTIVATE);
    core.bind<DisableHockeyAppCommand>(NotesApplication::APPLICATION_EXITING);
}

}  // namespace kelo
