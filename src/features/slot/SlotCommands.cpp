#include "features/slot/SlotCommands.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "features/Register.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "features/slot/SlotLoading.hpp"
#include "features/slot/SlotTranslation.hpp"
#include "features/slot/TesselSlot.hpp"
#include "model/app/CachedData.hpp"
#include "model/machines/SlotLoads.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/StartupItems.hpp"
#include "shell/screen/ViewState.hpp"

namespace kelo {

namespace {

// ---- Starting a slot

class LoadActiveModuleSlotCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override {
        auto active = rt::make<ActiveSlot>(slot);
        core().proxy<MobileActiveSlotModuleProxy>().registerSlotLoadStart(active);
        core().proxy<MobileActiveSlotLoadingProxy>().loadSlot(active);
        core().proxy<TranslationLoadManager>().loadSlotTranslations(slot->id());
    }
};

class StartPlayingSlotMacroCommand : public rt::AsyncMacro {
    void init() override {
        steps<GoToPlayingSlotScreenCommand, ResetSlotLastPlayedDateCommand, LoadActiveModuleSlotCommand>();
    }
};

class ActiveSlotLoadFailedCommand : public rt::Simple<std::optional<Ref<Q9Error>>> {
    void run(std::optional<Ref<Q9Error>> error) override {
        logger<ActiveSlotLoadFailedCommand>().error("Failed to load SlotModule.  " +
                                                    (error ? (*error)->toString() : "") +
                                                    ", returning user to Lobby");
        auto& slots = core().proxy<MobileActiveSlotModuleProxy>();
        const std::string reason = error ? (*error)->text() : "";
        if (!error || !error->as<SlotLoadError>() || !slots.isActiveSlot())
            return slots.giveUp(messageFor(core(), "errorBadHandshake", reason));
        const Ref<IMobileSlotModel> slot = slots.activeSlot()->slotModel;
        send(NotesSlots::DELETE_SLOT_FROM_CACHE, slot);
        send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, slot);
        slots.giveUp(messageFor(core(), "_errorCorruptSlotFile", slot->id() + ": " + reason));
    }
};

class ActiveSlotPerformedHandshakeCommand : public rt::Simple<Ref<ActiveSlot>> {
    void run(Ref<ActiveSlot> slot) override {
        ++core().proxy<MobileSessionProxy>().slotsPlayedCount;
        send(NotesGoogleAnalytics::TRACK_SCREEN_VIEW, "Playing [" + slot->id() + "]");
        send(NotesLobby::RESUME_LOBBY_ICON_PROCESSING);  // the pop-up of a new machine shows its picture
    }
};

// ---- Spins

// Runs `step` after a delay, so that the player can read the message that has led to it. If the player leaves the
// slot in the meantime, nothing happens.
template <void (MobileActiveSlotModuleProxy::*step)()>
class DelayedSlotCommand : public rt::Simple<std::optional<rt::Ms>> {
    void run(std::optional<rt::Ms> delay) override {
        constexpr rt::Ms DEFAULT_RESET_DELAY = 1.5_s;
        auto& slots = core().template proxy<MobileActiveSlotModuleProxy>();
        if (!slots.isActiveSlot()) return;
        rt::loop().after(slots.activeSlot().get(), delay.value_or(0_ms) > 0_ms ? *delay : DEFAULT_RESET_DELAY,
                         [&slots] { (slots.*step)(); });
    }
};
using ResetCurrentSlotCommand = DelayedSlotCommand<&MobileActiveSlotModuleProxy::resetSlot>;
using UpdateSlotCoinSizesCommand = DelayedSlotCommand<&MobileActiveSlotModuleProxy::updateCoinSizes>;

class HandleNotEnoughCoinsForLastSpinCommand : public rt::Simple<> {
    void run() override {
        core().proxy<OverlayProxy>().tellNews();  // pop-ups about the last spin may bring coins
        if (core().proxy<MobileSessionProxy>().isGuestUser())
            send(NotesShowSlotsOverlay::SHOW_MERGE_ACCOUNT_PROMPT_OVERLAY,
                 MergeAccountOverlayReason::NOT_ENOUGH_COINS);
        else
            send(NotesPayment::OPEN_PAYMENT_OFFERS, PaymentsOpener::NOT_ENOUGH_COINS);
        send(NotesSlots::RESET_SLOT, {});
        send(NotesBalance::GET_BALANCE_FROM_SERVER);  // it may have changed on another device
    }
};

class StashBigWinAchievedCommand : public rt::Simple<> {
    void run() override {
        core().proxy<MobileCachedDataProxy>().store(CachedSetting::BIG_WIN_EARNED, "true");
    }
};

// Pauses the slot while pop-ups lie above it.
class PauseSlotCommand : public rt::Simple<> {
public:
    explicit PauseSlotCommand(bool isPaused) : _isPaused(isPaused) {}

private:
    void run() override {
        auto& slots = core().proxy<MobileActiveSlotModuleProxy>();
        if (slots.isActiveSlot() && slots.activeSlot()->supports(SlotCapability::ACCEPTS_PAUSE_EVENT))
            return slots.sendDataToSlotModule(_isPaused ? "Pause" : "Unpause");
        if (!_isPaused) greetInPlusMode();
    }
    // Only once per run, after everything else that greets the player.
    void greetInPlusMode() {
        auto& session = core().proxy<MobileSessionProxy>();
        if (core().proxy<StartUpProcedureProxy>().queueLength() > 0) return;
        if (!std::exchange(session.hasShownPlusGrowlOnStartup, true))
            send(NotesPlusMode::SHOW_PLUS_MODE_STANDARD_GROWL);
    }
    const bool _isPaused;
};

// ---- After a lost answer, of which the player has been told

class TakeOverProfileCommand : public MobileInitPlayerLevelCommand {
    void run() override {
        if (core().proxy<PlayerProfileProxy>().hasPlayedSince) return;
        MobileInitPlayerLevelCommand::run();
        send(NotesAchievements::UPDATE_ACHIEVEMENTS,
             core().proxy<PlayerProfileProxy>().playerProfile()->PlayerAchievements);
    }
};

class AnswerMissedMacroCommand : public rt::AsyncMacro {
    void init() override { steps<AwaitPlayerProfileCommand, TakeOverProfileCommand>(); }
};

// ---- Leaving a slot

class DisposeActiveSlotCommand : public rt::Simple<> {
    void run() override {
        core().proxy<MobileActiveSlotLoadingProxy>().abandonLoad();
        const bool isSignedIn = core().proxy<ViewStateProxy>().gameState() != GameState::LOGIN;
        core().proxy<MobileActiveSlotModuleProxy>().disposeActiveSlot(isSignedIn);
    }
};

}  // namespace

void GoToPlayingSlotScreenCommand::run(Ref<IMobileSlotModel> slot) {
    core().proxy<ViewStateProxy>().setGameState(slot->isTessel() ? GameState::PLAYING_TESSEL_SLOT
                                                                 : GameState::PLAYING_SLOT);
    send(NotesGoogleAnalytics::TRACK_SCREEN_VIEW, "Loading [" + slot->id() + "]");
    send(NotesSocial::CLOSE_GET_SOCIAL_PANEL);
    send(NotesLobby::PAUSE_LOBBY_ICON_PROCESSING);
}

void registerSlot(rt::Core& core) {
    bindTesselSlot(core);
    core.bind<StartPlayingSlotMacroCommand>(NotesSlots::START_PLAYING_SLOT);
    core.bind<ActiveSlotLoadFailedCommand>(NotesSlots::ACTIVE_SLOT_LOAD_ERROR);
    core.bind<ActiveSlotPerformedHandshakeCommand>(NotesSlots::SLOT_PERFORMED_HANDSHAKE);
    core.bind<ResetCurrentSlotCommand>(NotesSlots::RESET_SLOT);
    core.bind<UpdateSlotCoinSizesCommand>(NotesSlots::UPDATE_SLOT_COIN_SIZES);
    core.bind<HandleNotEnoughCoinsForLastSpinCommand>(NotesSlots::NOT_ENOUGH_COINS_FOR_LAST_SPIN);
    core.bind<StashBigWinAchievedCommand>(NotesSlots::STASH_BIG_WIN_ACHIEVED);
    core.bind<PauseSlotCommand>(NotesOverlay::SEQUENCE_STARTED, true);
    core.bind<PauseSlotCommand>(NotesOverlay::SEQUENCE_COMPLETED, false);
    core.bind<AnswerMissedMacroCommand>(NotesActiveSlot::ANSWER_MISSED);
    core.bind<DisposeActiveSlotCommand>(NotesSlots::DISPOSE_ACTIVE_SLOT);
}

}  // namespace kelo
