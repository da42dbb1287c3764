#include "main/Errors.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/login/LoginCommands.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/app/App.hpp"
#include "runtime/file/File.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/loads/AppFiles.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/GpuProxy.hpp"
#include "shell/screen/ViewState.hpp"

namespace kelo {

namespace {

constexpr unsigned UNKNOWN_VALUE = 10001;
constexpr unsigned BAD_PICTURES[] = {rt::error::BAD_PICTURE, 2100};

std::string labelled(const Q9Error& error, const std::string& slot = {}) {
    return "[#" + std::to_string(error.code()) + "]" + slot + ": " + error.text();
}

Ref<Q9Error> errorOf(const std::exception_ptr& thrown, const rt::Core& core, bool isFromSlot = false) {
    const auto& slot = core.proxy<MobileActiveSlotModuleProxy>().activeSlot();
    const std::string device = core.proxy<ToolsExtProxy>().deviceDescription();
    auto text = [&](const std::string& what) {
        if (slot && isFromSlot) return "[UncaughtErrorEvent Slot: " + slot->id() + "] " + what + " " + device;
        return "[UncaughtErrorEvent] " + what + " " + device +
               " [ActiveSlot: " + (slot ? slot->id() : "Not Available") + "]";
    };
    try {
        std::rethrow_exception(thrown);
    } catch (const std::exception& error) {
        const auto* own = dynamic_cast<const rt::Error*>(&error);
        const std::string stack = rt::stackOf(error);
        return rt::make<Q9Error>(own ? unsigned(own->id) : UNKNOWN_VALUE,
                                 text(error.what() + (stack.empty() ? "" : "Stacktrace: " + stack)));
    } catch (...) { return rt::make<Q9Error>(UNKNOWN_VALUE, text("Unknown UncaughtErrorEvent.error type.")); }
}

// What went wrong, for a pop-up that has no room for more than the first line. The log has it all.
std::string firstLineOf(const std::exception_ptr& thrown) {
    try {
        std::rethrow_exception(thrown);
    } catch (const std::exception& error) {
        const std::string text = error.what();
        return text.substr(0, text.find('\n'));
    } catch (...) { return "_fatalErrorInGameMessage"; }
}

class UncaughtErrorHandlerCommand : public rt::Simple<std::exception_ptr> {
    void run(std::exception_ptr thrown) override {
        send(NotesApplication::FATAL_ERROR, errorOf(thrown, core()));
    }
};

// A slot's error never closes the app: the player goes back to the lobby.
class UncaughtErrorFromSlotHandlerCommand : public rt::Simple<std::exception_ptr> {
    void run(std::exception_ptr thrown) override {
        auto& slots = core().proxy<MobileActiveSlotModuleProxy>();
        if (slots.isGivenUp()) return;  // some slots throw in every frame
        auto error = errorOf(thrown, core(), true);
        logger<UncaughtErrorFromSlotHandlerCommand>().critical(labelled(*error));
        slots.giveUp(core().proxy<MobileSessionProxy>().debugToolsEnabled() ? firstLineOf(thrown)
                                                                            : "_fatalErrorInGameMessage");
    }
};

class FatalErrorHandlerCommand : public rt::Simple<Ref<Q9Error>> {
    void run(Ref<Q9Error> error) override {
        if (!error) error = rt::make<Q9Error>(0, "No Q9Error Supplied.");
        const auto& slot = core().proxy<MobileActiveSlotModuleProxy>().activeSlot();
        logger<FatalErrorHandlerCommand>().critical(
            labelled(*error, slot ? "[ActiveSlot: " + slot->id() + "]" : ""));
        bool isStarting = core().proxy<ViewStateProxy>().gameState() == GameState::STARTUP;
        if (isStarting && std::count(std::begin(BAD_PICTURES), std::end(BAD_PICTURES), error->code()))
            cleanLobbyIcons();
        // Without the core pictures no pop-up can be drawn. This text is fixed, because the translations may be
        // damaged.
        if (!core().proxy<GpuProxy>().assetManagerReady())
            return rt::app().giveUp("The app could not start. Please install it again." + detailsOf(*error));
        send(NotesShowSlotsOverlay::SHOW_FATAL_ERROR_OVERLAY, messageOf(*error));
        if (isPlaying(core().proxy<ViewStateProxy>().gameState())) send(NotesViewState::GO_TO_LOBBY_SCREEN);
    }
    std::string messageOf(const Q9Error& error) const {
        std::string code = std::to_string(error.code());
        return gettext(error.code() && Locale::getInstance().contains(code) ? code : "_fatalErrorMessage") +
               detailsOf(error);
    }
    std::string detailsOf(const Q9Error& error) const {
        std::string details = error.code() ? "  [#" + std::to_string(error.code()) + "]" : "";
        if (core().proxy<MobileSessionProxy>().debugToolsEnabled()) details += "\n[DEBUG] " + error.text();
        return details;
    }
    void cleanLobbyIcons() const {
        logger<FatalErrorHandlerCommand>().warning(
            "Fatal error at startup. Cleaning out the LobbyIcons directory.");
        if (auto failure = rt::file::removeTree(lobbyIconFolder()))
            logger<FatalErrorHandlerCommand>().error(
                std::string("Failed to clean out the LobbyIcons directory: ") + failure->what());
    }
};

class FatalServiceErrorHandlerCommand : public rt::Simple<Ref<Q9Error>> {
    void run(Ref<Q9Error> error) override {
        if (!error) error = rt::make<Q9Error>(0, "Unknown fatal service error");
        logger<FatalServiceErrorHandlerCommand>().error(labelled(*error));
        send(NotesShowSlotsOverlay::SHOW_FATAL_SERVICE_ERROR_OVERLAY, error);
    }
};

Ref<NonFatalErrorVO> messageFor(const rt::Core& core, const Q9Error& error) {
    auto message = rt::make<NonFatalErrorVO>();
    message->messageLocaleKey = MobileErrorMessages::getKeyForError(&error, core.proxy<DeviceProxy>().os);
    message->error = int(error.code());
    if (core.proxy<MobileSessionProxy>().isDebug())
        message->messageLocaleKey = gettext(message->messageLocaleKey) + "\n[DEBUG] [" +
                                    std::to_string(error.code()) + "] " + error.text();
    return message;
}

class ConsoleErrorHandlerCommand : public rt::Simple<Ref<Q9Error>> {
    void run(Ref<Q9Error> error) override {
        auto inner = error->rawInfomation().as<Q9Error>();
        if (inner && inner.as<FacebookGraphError>() && mayLogInAgain(inner->code()))
            return send(NotesFacebook::FACEBOOK_RETRY_LOGIN);
        // Outside a login, the servers have refused to renew the session, and only a new login helps.
        if (core().proxy<ApplicationStatusProxy>().bootstrapState() != BootstrapState::LOGIN_BOOTSTRAP)
            return send(NotesShowSlotsOverlay::SHOW_GAME_SPEC_OUT_OF_DATE_OVERLAY);
        send(NotesApplication::NON_FATAL_ERROR, messageFor(core(), inner ? *inner : *error));
    }
    // Allows a new login only once: the flag stays set while that login runs.
    bool mayLogInAgain(unsigned code) {
        constexpr unsigned TOKEN_TROUBLE[] = {463, 460, 190, 467, 458, 10};
        bool isTokenTrouble = (code > 200 && code < 299) ||
                              std::count(std::begin(TOKEN_TROUBLE), std::end(TOKEN_TROUBLE), code);
        auto& status = core().proxy<ApplicationStatusProxy>();
        if (isTokenTrouble && core().proxy<DeviceProxy>().os == DeviceOS::ANDROID &&
            !status.retryingFailedFacebookLogin)
            return true;
        return status.retryingFailedFacebookLogin = false;
    }
};

// Whoever sends a finished message has logged the error.
class NonFatalErrorHandlerCommand : public rt::Simple<rt::Notification> {
    void run(const rt::Notification& request) override {
        auto* finished = request.find<Ref<NonFatalErrorVO>>();
        auto* error = request.find<Ref<Q9Error>>();
        auto message = finished ? *finished : rt::make<NonFatalErrorVO>();
        if (error && *error) {
            logger<NonFatalErrorHandlerCommand>().error(labelled(**error));
            message = messageFor(core(), **error);
        }
        // Who returns by a link signs in, too, but can go on with the old session.
        const bool isLoggingIn =
            core().proxy<ApplicationStatusProxy>().bootstrapState() == BootstrapState::LOGIN_BOOTSTRAP &&
            core().proxy<ViewStateProxy>().gameState() == GameState::LOGIN;
        if (isLoggingIn && message->onCloseNotificationName.empty()) {
            // An error ends the login, and the message leads back to the login screen. If such a message is already
            // open, further errors aren't shown.
            std::string_view logout = PlatformNotes::of(core().proxy<MobileSessionProxy>()).logout;
            if (isShownWayOut(logout)) return;
            message->onCloseNotificationName = logout;
        }
        send(NotesShowSlotsOverlay::SHOW_NON_FATAL_ERROR_OVERLAY, message);
    }
    bool isShownWayOut(std::string_view logout) const {
        const OverlayVO& shown = core().proxy<OverlayProxy>().activeOverlay();
        return shown && shown->closeClickNotification && shown->closeClickNotification->name == logout;
    }
};

class ExitApplicationCommand : public rt::Simple<> {
    void run() override { rt::app().exit(); }
};

}  // namespace

void bindErrors(rt::Core& core) {
    core.bind<UncaughtErrorHandlerCommand>(NotesApplication::UNCAUGHT_ERROR);
    core.bind<UncaughtErrorFromSlotHandlerCommand>(NotesApplication::UNCAUGHT_ERROR_FROM_SLOT);
    core.bind<FatalErrorHandlerCommand>(NotesApplication::FATAL_ERROR);
    core.bind<FatalServiceErrorHandlerCommand>(NotesAMFService::FATAL_SERVICE_ERROR);
    core.bind<ConsoleErrorHandlerCommand>(mvcplugins::NotesConsole::ERROR);
    core.bind<NonFatalErrorHandlerCommand>(NotesApplication::NON_FATAL_ERROR);
    core.bind<ExitApplicationCommand>(NotesApplication::EXIT);
}

}  // namespace kelo
