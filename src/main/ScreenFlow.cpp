#include "main/ScreenFlow.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/advertising/Advertising.hpp"
#include "features/dailyspin/DailySpin.hpp"
#include "features/gifts/ReceivedGifts.hpp"
#include "features/lobby/LobbyScreen.hpp"
#include "features/lobby/Navigation.hpp"
#include "features/lobby/ReturnToLobby.hpp"
#include "features/login/LoginScreen.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/slot/PlayingSlotScreen.hpp"
#include "features/slot/PlayingTesselSlotScreen.hpp"
#include "features/social/MergePrompt.hpp"
#include "features/welcome/NewUserWelcome.hpp"
#include "main/AppVersion.hpp"
#include "main/GpuApplicationView.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/LaunchInfo.hpp"
#include "model/machines/SlotStatus.hpp"
#include "model/player/VipProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/sound/Sounds.hpp"

namespace kelo {

namespace {

class GameScreenFactory final : public IGameScreenFactory {
    rt::Ref<AbstractGameScreenMediator> create(GameState state, CompatibleAssetsManager& assets) override {
        switch (state) {
            case GameState::LOGIN: return rt::make<LoginScreenMediator>(assets);
            case GameState::LOBBY: return rt::make<LobbyScreenMediator>(assets);
            case GameState::PLAYING_SLOT: return rt::make<PlayingSlotScreenMediator>(assets);
            case GameState::PLAYING_TESSEL_SLOT: return rt::make<PlayingTesselSlotScreenMediator>(assets);
            default: rt::fail(0, "There is no screen for " + std::string(valueOf(state)));
        }
    }
};

class StartUpCommand : public rt::Simple<> {
    void run() override {
        core().proxy<ViewStateProxy>().setGameScreenFactory(std::make_unique<GameScreenFactory>());
        send(NotesApplication::START_CORE_UP);
    }
};

class ShowRootViewCommand : public rt::Simple<rt::Ref<GpuApplicationView>> {
    void run(rt::Ref<GpuApplicationView> view) override {
        core().add(rt::make<GpuApplicationViewMediator>(std::move(view)));
    }
};

// Signs the player in automatically, unless the player has started a login while the service was asked.
class BeginLoginCommand : public rt::Simple<> {
    void run() override {
        auto& status = core().proxy<ApplicationStatusProxy>();
        if (!status.isIdle() || core().proxy<OverlayProxy>().isShowingOverlay()) return;  // or a form is open
        if (core().proxy<MobileSessionProxy>().isLoggedIn() || !core().proxy<AppVersionProxy>().isValid())
            return;
        send(NotesApplication::CHECK_FOR_AUTO_LOGIN);
        if (status.isIdle() && core().proxy<LaunchInfoProxy>().isShortcut()) send(NotesGuest::GUEST_LOGIN);
    }
};

class HandleAssetManagerReadyCommand : public rt::AsyncMacro {
    void init() override {
        steps<GoToLoginScreenCommand, LoadCoreSoundsCommand, LoadAppVersionCommand, BeginLoginCommand>();
    }
};

// Loads the pictures of a pop-up that only appears if this device can't run the slots that are web pages.
class CheckIfOverlaysV2MightBeRequiredCommand : public rt::Simple<> {
    void run() override {
        if (core().proxy<SlotsProxy>().hasTesselSlots() && SlotPlayableStatus(core()).needsNewerAndroid())
            send(NotesGpu::LOAD_V2_OVERLAY_ASSETS);
    }
};

class TellOfPlusModeCommand : public rt::Simple<> {
    void run() override { core().proxy<VipProxy>().tellNews(); }
};

class MobileBootstrapMacroCommand : public rt::Macro {
    void init() override {
        steps<CheckIfOverlaysV2MightBeRequiredCommand, GoToLobbyScreenCommand, TellOfPlusModeCommand,
              CheckForDeeplinkCommand>();
    }
};

class ActiveSlotUnloadedMacroCommand : public rt::AsyncMacro {
    void init() override {
        steps<CheckForInterstitialDisplayCommand, CheckBalanceForMergePromptCommand,
              CheckForPendingMergePromptCommand, ReturnToLobbyAutoPromptsCommand,
              ClaimDailySpinIfAvailableCommand, RefreshGiftsCommand>();
    }
};

class PaymentOffersClosedCommand : public rt::Macro {
    void init() override {
        steps<CheckAfterPaymentForMergePromptCommand, CheckForInterstitialAfterPaymentCommand>();
    }
};

}  // namespace

void bindScreenFlow(rt::Core& core) {
    core.bind<StartUpCommand>(NotesApplication::START_UP);
    core.bind<ShowRootViewCommand>(NotesGpu::GPU_ROOT_CREATED);
    core.bind<HandleAssetManagerReadyCommand>(NotesGpu::ASSET_MANAGER_READY);
    core.bind<GoToLoginScreenCommand>(NotesViewState::GO_TO_LOGIN_SCREEN);
    core.bind<MobileBootstrapMacroCommand>(NotesApplication::BOOTSTRAP_COMPLETE);
    core.bind<ActiveSlotUnloadedMacroCommand>(NotesSlots::ACTIVE_SLOT_UNLOADED);
    core.bind<PaymentOffersClosedCommand>(NotesPayment::PAYMENT_OFFERS_CLOSED);
}

}  // namespace kelo
