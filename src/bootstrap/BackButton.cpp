#include "bootstrap/BackButton.hpp"

#include "app/ApplicationStatus.hpp"
#include "app/notifications/ApplicationNotes.hpp"
#include "app/Screens.hpp"
#include "locale/Locale.hpp"
#include "overlay/BaseSlotsOverlay.hpp"
#include "overlay/OverlayProxy.hpp"
#include "utils/Dates.hpp"

namespace kelo {

void AndroidBackButtonTouchedCommand::run(Ref<rt::Event> key) {
    constexpr double TIME_BETWEEN_BACK_PRESSED_FOR_APP_EXIT = 5000;
    if (core().proxy<OverlayProxy>().isShowingOverlay()) return closeOverlay(*key);
    if (core().proxy<ViewStateProxy>().gameState() == GameState::STARTUP) return;
    Date now = DateUtils::now();
    Date& last = core().proxy<ApplicationStatusProxy>().lastAndroidBackButtonTime;
    if (now.ms - last.ms < TIME_BETWEEN_BACK_PRESSED_FOR_APP_EXIT) return send(NotesApplication::EXIT);
    key->preventDefault();
    last = now;
    core().proxy<ToolsExtProxy>().tools->toast(gettext("_backButtonExitMessage"),
                                               AndroidToolsEvent::TOAST_DURATION_LONG);
}

void AndroidBackButtonTouchedCommand::closeOverlay(rt::Event& key) {
    auto& overlays = core().proxy<OverlayProxy>();
    const OverlayVO shown = overlays.activeOverlay();
    if (shown->name() == SlotsMediatorName::APPLICATION_OUT_OF_DATE_OVERLAY ||
        shown->name() == SlotsMediatorName::APPLICATION_OFFLINE_OVERLAY)
        return;
    key.preventDefault();
    if (shown->isDismissing()) return;
    if (shown->closeClickNotification) send(*shown->closeClickNotification);
    if (overlays.activeOverlay() == shown) overlays.removeActiveOverlay();
}

}  // namespace kelo
