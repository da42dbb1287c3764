#include "main/BackButton.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/utils/Dates.hpp"
#include "features/advertising/Advertising.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/locale/Locale.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/GameScreen.hpp"

namespace kelo {

void AndroidBackButtonTouchedCommand::run(Ref<rt::Event> key) {
    constexpr rt::Ms TIME_BETWEEN_BACK_PRESSED_FOR_APP_EXIT = 5_s;
    if (closeWhatLiesOnTop()) return key->preventDefault();
    if (core().proxy<OverlayProxy>().isShowingOverlay()) return;
    if (core().proxy<ViewStateProxy>().gameState() == GameState::STARTUP) return;
    Date now = DateUtils::now();
    Date& last = core().proxy<ApplicationStatusProxy>().lastAndroidBackButtonTime;
    const rt::Ms between = std::chrono::abs(now - last);  // the clock may have been set back
    if (between < TIME_BETWEEN_BACK_PRESSED_FOR_APP_EXIT) return send(NotesApplication::EXIT);
    key->preventDefault();
    last = now;
    core().proxy<ToolsExtProxy>().tools->toast(gettext("_backButtonExitMessage"),
                                               AndroidToolsEvent::TOAST_DURATION_LONG);
}

bool AndroidBackButtonTouchedCommand::closeWhatLiesOnTop() {
    if (core().proxy<AdvertisersProxy>().handleBackButton()) return true;
    if (core().proxy<OverlayProxy>().isShowingOverlay()) return closeOverlay();
    for (const char* panel : {SlotsMediatorName::LEADERBOARD, SlotsMediatorName::SOCIAL_PANEL}) {
        if (!core().mediator(panel)) continue;
        core().removeMediator(panel);
        return true;
    }
    if (!core().proxy<MobileActiveSlotModuleProxy>().isActiveSlot()) return false;
    leaveSlot();
    return true;
}

bool AndroidBackButtonTouchedCommand::closeOverlay() {
    auto& overlays = core().proxy<OverlayProxy>();
    const OverlayVO shown = overlays.activeOverlay();
    if (shown->name() == SlotsMediatorName::APPLICATION_OUT_OF_DATE_OVERLAY ||
        shown->name() == SlotsMediatorName::APPLICATION_OFFLINE_OVERLAY)
        return false;
    if (shown->isDismissing()) return true;
    if (shown->name() == SlotsMediatorName::HOLLIN_LOGIN_VIEW) {
        send(NotesHollin::ANDROID_BACK_BUTTON);
        return true;
    }
    if (shown->closeClickNotification) send(*shown->closeClickNotification);
    if (overlays.activeOverlay() == shown) overlays.removeActiveOverlay();
    return true;
}

void AndroidBackButtonTouchedCommand::leaveSlot() {
    auto& slots = core().proxy<MobileActiveSlotModuleProxy>();
    if (slots.isGivenUp() || (slots.performedHandshake() && !slots.activeSlot()->closePaytable()))
        send(NotesViewState::GO_TO_LOBBY_SCREEN);
}

}  // namespace kelo
