#include "main/SystemOverlays.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/utils/Text.hpp"
#include "features/login/LoginCommands.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "main/AppVersion.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/locale/Locale.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/overlay/PictureOverlays.hpp"
#include "shell/screen/GameScreen.hpp"
#include "texture_ids.hpp"

namespace kelo {

namespace {

using Answer = MessageRow::Answer;

Answer named(std::string_view name) {
    if (name.empty()) return {};
    return rt::Notification(name, {});
}

// ---- Messages

void sayRequest(MessageRow& row, rt::Core&, const rt::Notification& request) {
    row.message.text = request.read<std::string>();
}

void sayServiceError(MessageRow& row, rt::Core& core, const rt::Notification& request) {
    const auto& error = request.read<Ref<Q9Error>>();
    std::string& text = row.message.text;
    text =
        gettext(std::string(MobileErrorMessages::getKeyForError(error.get(), core.proxy<DeviceProxy>().os)));
    if (core.proxy<MobileSessionProxy>().debugToolsEnabled()) text += "\n[" + error->text() + "]";
    if (core.proxy<MobileActiveSlotModuleProxy>().isActiveSlot())
        row.action = row.close = NotesViewState::GO_TO_LOBBY_SCREEN;
}

void sayNonFatalError(MessageRow& row, rt::Core&, const rt::Notification& request) {
    const NonFatalErrorVO& error = *request.read<Ref<NonFatalErrorVO>>();
    Message& message = row.message;
    message.title = gettext(error.titleLocaleKey);
    message.text = gettext(error.messageLocaleKey);
    message.action = gettext(error.buttonLabelLocaleKey);
    if (error.error > 0) message.text += " [" + std::to_string(error.error) + "]";
    row.close = named(error.onCloseNotificationName);
    row.action = named(error.onActionNotificationName);
    if (!row.action) row.action = row.close;
}

void leadToLogout(MessageRow& row, rt::Core& core, const rt::Notification&) {
    auto& session = core.proxy<MobileSessionProxy>();
    row.action = row.close = named(session.isLoggedIn() ? PlatformNotes::of(session).logout : "");
}

void leadToRestart(MessageRow& row, rt::Core& core, const rt::Notification&) {
    row.action = row.close = named(PlatformNotes::of(core.proxy<MobileSessionProxy>()).restart);
}

std::vector<MessageRow> messages() {
    using Notes = NotesShowSlotsOverlay;
    constexpr auto ERROR = TextureId::POPUP_GFX_ICON_ERROR;
    return {
        {.note = Notes::SHOW_FATAL_ERROR_OVERLAY.name,
         .message = {.title = "_fatalErrorTitle", .icon = ERROR},
         .action = NotesApplication::EXIT,
         .close = NotesApplication::EXIT,
         .complete = sayRequest,
         .name = "FATAL_ERROR_OVERLAY",
         .position = 0,
         .outlivesPlayer = true},
        {.note = Notes::SHOW_FATAL_SERVICE_ERROR_OVERLAY.name,
         .message = {.title = "_fatalErrorTitle", .icon = ERROR},
         .complete = sayServiceError,
         .name = "FatalServiceErrorOverlay",
         .mustBeAnswered = true,
         .outlivesPlayer = true},
        {.note = Notes::SHOW_NON_FATAL_ERROR_OVERLAY.name,
         .message = {.icon = ERROR},
         .complete = sayNonFatalError,
         .position = 0,
         .outlivesPlayer = true},
        {.note = Notes::SHOW_NO_SIGNAL_OVERLAY.name,
         .message = {"errorFatalNoConnectivity", "errorFatalNoConnectivityDescription"},
         .complete = leadToLogout,
         .name = SlotsMediatorName::NO_SIGNAL_OVERLAY,
         .outlivesPlayer = true},
        {.note = Notes::SHOW_GAME_SPEC_OUT_OF_DATE_OVERLAY.name,
         .message = {"_errorGameSpecOutOfDateTitle", "_errorGameSpecOutOfDateMessage"},
         .complete = leadToRestart,
         .name = "GameSpecOutOfDateOverlay",
         .mustBeAnswered = true,
         .outlivesPlayer = true},
    };
}

// ---- Pop-ups after which the app can't be used

class ShowApplicationOutOfDateCommand : public AbstractOverlayCommand {
    const char* singleOverlay() const override { return SlotsMediatorName::APPLICATION_OUT_OF_DATE_OVERLAY; }
    OverlayVO createOverlayVO(const rt::Notification&) override {
        auto view = rt::make<ApplicationOutOfDateOverlay>(
            assets(), Message{.title = gettext("_errorGameOutOfDateTitle"),
                              .text = gettext("_errorGameOutOfDateMessage"),
                              .icon = TextureId::POPUP_GFX_ICON_INFO});
        view->removeCloseButton();
        auto overlay = rt::make<ApplicationOutOfDateOverlayMediator>(singleOverlay(), view,
                                                                     NotesApplication::GO_TO_APP_STORE);
        overlay->outlivesPlayer = true;
        return overlay;
    }
};

// The service has been closed: signs the player out and shows a pop-up that only lets the player leave the app.
class HandleAppTakenOfflineCommand : public rt::Simple<rt::String> {
    void run(rt::String message) override {
        if (core().mediator(SlotsMediatorName::APPLICATION_OFFLINE_OVERLAY)) return;
        core().proxy<OverlayProxy>().closeAll();
        core().proxy<ApplicationStatusProxy>().sigLoginBegins.dispatch();  // no confirmed address comes in
        send(NotesGuest::GUEST_LOGOUT);  // also for a new login screen, since a former one takes only one tap
        if (StringUtils::isEmpty(message)) message = gettext("_errorGameOfflineDefaultMessage");
        send(NotesShowSlotsOverlay::SHOW_APPLICATION_OFFLINE_OVERLAY, message);
    }
};

class ShowApplicationOfflineOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        auto overlay = rt::make<ApplicationClosedOverlayMediator>(
            SlotsMediatorName::APPLICATION_OFFLINE_OVERLAY,
            rt::make<ApplicationClosedOverlayView>(assets(), request.read<std::string>()));
        overlay->outlivesPlayer = true;
        return overlay;
    }
};

}  // namespace

void bindSystemOverlays(rt::Core& core) {
    using Notes = NotesShowSlotsOverlay;
    bindMessages(core, messages());
    core.bind<HandleAppTakenOfflineCommand>(NotesAppVersion::TAKEN_OFFLINE);
    core.bind<ShowApplicationOutOfDateCommand>(Notes::SHOW_APPLICATION_OUT_OF_DATE);
    core.bind<ShowApplicationOfflineOverlayCommand>(Notes::SHOW_APPLICATION_OFFLINE_OVERLAY);
}

}  // namespace kelo
