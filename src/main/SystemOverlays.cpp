#include "main/SystemOverlays.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/login/LoginCommands.hpp"
#include "main/AppVersion.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/app/ApplicationStatus.hpp"
#include "shell/app/DeviceProxy.hpp"
#include "shell/app/GameScreen.hpp"
#include "shell/locale/Locale.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/overlay/PictureOverlays.hpp"

namespace kelo {

namespace {

using Answer = BaseSlotsOverlayMediator::Answer;

Answer named(std::string_view name) {
    if (name.empty()) return {};
    return rt::Notification(name, {});
}

class ShowFatalErrorMessageOverlayCommand : public AbstractOverlayCommand {
    const char* singleOverlay() const override { return "FATAL_ERROR_OVERLAY"; }
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        auto view = rt::make<ErrorMessageOverlay>(assets(), gettext("_fatalErrorTitle"),
                                                  request.read<std::string>(), gettext("_ok"));
        return rt::make<BaseSlotsOverlayMediator>(singleOverlay(), view, NotesApplication::EXIT,
                                                  NotesApplication::EXIT);
    }
    std::size_t getInsertIndex() const override { return 0; }
};

class ShowFatalServiceErrorOverlayCommand : public AbstractOverlayCommand {
    const char* singleOverlay() const override { return "FatalServiceErrorOverlay"; }
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        const auto& error = request.read<Ref<Q9Error>>();
        std::string message = gettext(
            std::string(MobileErrorMessages::getKeyForError(error.get(), core().proxy<DeviceProxy>().os)));
        if (core().proxy<MobileSessionProxy>().debugToolsEnabled()) message += "\n[" + error->text() + "]";
        auto view =
            rt::make<ErrorMessageOverlay>(assets(), gettext("_fatalErrorTitle"), message, gettext("_ok"));
        view->removeCloseButton();
        return rt::make<BaseSlotsOverlayMediator>(singleOverlay(), view);
    }
};

class ShowNonFatalErrorMessageOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        const NonFatalErrorVO& error = *request.read<Ref<NonFatalErrorVO>>();
        std::string message = gettext(error.messageLocaleKey);
        if (error.error > 0) message += " [" + std::to_string(error.error) + "]";
        Answer close = named(error.onCloseNotificationName), action = named(error.onActionNotificationName);
        return rt::make<BaseSlotsOverlayMediator>(
            BaseSlotsOverlayMediator::uniqueMediatorName(),
            rt::make<ErrorMessageOverlay>(assets(), gettext(error.titleLocaleKey), message,
                                          gettext(error.buttonLabelLocaleKey)),
            action ? action : close, close);
    }
    std::size_t getInsertIndex() const override { return 0; }
};

class ShowNoSignalOverlayCommand : public AbstractOverlayCommand {
    const char* singleOverlay() const override { return "NoConnectivity"; }
    OverlayVO createOverlayVO(const rt::Notification&) override {
        auto view = rt::make<EmphasisedSimpleMessageOverlay>(assets(), gettext("errorFatalNoConnectivity"),
                                                             gettext("errorFatalNoConnectivityDescription"));
        auto& session = core().proxy<MobileSessionProxy>();
        Answer logout = named(session.isLoggedIn() ? PlatformNotes::of(session).logout : "");
        return rt::make<BaseSlotsOverlayMediator>(singleOverlay(), view, logout, logout);
    }
};

class ShowGameSpecOutOfDateOverlayCommand : public AbstractOverlayCommand {
    const char* singleOverlay() const override { return "GameSpecOutOfDateOverlay"; }
    OverlayVO createOverlayVO(const rt::Notification&) override {
        auto view = rt::make<SimpleMessageOverlay>(assets(), gettext("_errorGameSpecOutOfDateTitle"),
                                                   gettext("_errorGameSpecOutOfDateMessage"));
        view->removeCloseButton();
        Answer restart = named(PlatformNotes::of(core().proxy<MobileSessionProxy>()).restart);
        return rt::make<BaseSlotsOverlayMediator>(singleOverlay(), view, restart, restart);
    }
};

class ShowApplicationOutOfDateCommand : public AbstractOverlayCommand {
    const char* singleOverlay() const override { return SlotsMediatorName::APPLICATION_OUT_OF_DATE_OVERLAY; }
    OverlayVO createOverlayVO(const rt::Notification&) override {
        auto view =
            rt::make<ApplicationOutOfDateOverlay>(assets(), gettext("_errorGameOutOfDateTitle"),
                                                  gettext("_errorGameOutOfDateMessage"), gettext("_ok"));
        view->removeCloseButton();
        return rt::make<ApplicationOutOfDateOverlayMediator>(singleOverlay(), view,
                                                             NotesApplication::GO_TO_APP_STORE);
    }
};

// The service has been closed: whoever plays is signed out, and nothing else can be done but leave.
class HandleAppTakenOfflineCommand : public rt::Simple<> {
    void run() override {
        if (core().mediator(SlotsMediatorName::APPLICATION_OFFLINE_OVERLAY)) return;
        core().proxy<OverlayProxy>().closeAll();
        bool isLoggingIn =
            core().proxy<ApplicationStatusProxy>().bootstrapState() == BootstrapState::LOGIN_BOOTSTRAP;
        if (isLoggingIn || core().proxy<MobileSessionProxy>().isLoggedIn()) send(NotesGuest::GUEST_LOGOUT);
        send(NotesShowSlotsOverlay::SHOW_APPLICATION_OFFLINE_OVERLAY, {});
    }
};

class ShowApplicationOfflineOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const rt::Notification&) override {
        return rt::make<ApplicationClosedOverlayMediator>(SlotsMediatorName::APPLICATION_OFFLINE_OVERLAY,
                                                          rt::make<ApplicationClosedOverlayView>(assets()));
    }
};

}  // namespace

void bindSystemOverlays(rt::Core& core) {
    using Notes = NotesShowSlotsOverlay;
    core.bind<HandleAppTakenOfflineCommand>(NotesAppVersion::TAKEN_OFFLINE);
    core.bind<ShowFatalErrorMessageOverlayCommand>(Notes::SHOW_FATAL_ERROR_OVERLAY);
    core.bind<ShowFatalServiceErrorOverlayCommand>(Notes::SHOW_FATAL_SERVICE_ERROR_OVERLAY);
    core.bind<ShowNonFatalErrorMessageOverlayCommand>(Notes::SHOW_NON_FATAL_ERROR_OVERLAY);
    core.bind<ShowNoSignalOverlayCommand>(Notes::SHOW_NO_SIGNAL_OVERLAY);
    core.bind<ShowGameSpecOutOfDateOverlayCommand>(Notes::SHOW_GAME_SPEC_OUT_OF_DATE_OVERLAY);
    core.bind<ShowApplicationOutOfDateCommand>(Notes::SHOW_APPLICATION_OUT_OF_DATE);
    core.bind<ShowApplicationOfflineOverlayCommand>(Notes::SHOW_APPLICATION_OFFLINE_OVERLAY);
}

}  // namespace kelo
