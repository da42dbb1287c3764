#include "main/BackButton.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/utils/Dates.hpp"
#include "features/advertising/Advertising.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Stage.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/GameScreen.hpp"

namespace kelo {

// Players press Back twice as they tap twice, so a press that follows quickly doesn't reach what the first one has
// uncovered. Nor does it reach what they can't have seen yet.
void AndroidBackButtonTouchedCommand::run(Ref<rt::Event> key) {
    constexpr rt::Ms TIME_BETWEEN_BACK_PRESSED_FOR_APP_EXIT = 5_s;
    auto& status = core().proxy<ApplicationStatusProxy>();
    const rt::Touches& touches = rt::stage().touches();
    const rt::Ms pressed = rt::loop().runMs();
    if (pressed < touches.seenFrom() || pressed - status.wentBack < rt::Touches::GLANCE)
        return key->preventDefault();
    Date& last = status.lastAndroidBackButtonTime;
    // Who has tapped since the last press goes on, so this one doesn't answer an earlier question.
    if (touches.tapped() > std::exchange(status.wentBack, pressed)) last = {};
    if (closeWhatLiesOnTop()) return key->preventDefault();
    if (core().proxy<OverlayProxy>().isShowingOverlay()) return;
    if (core().proxy<ViewStateProxy>().gameState() == GameState::STARTUP) return;
    Date now = DateUtils::now();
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
