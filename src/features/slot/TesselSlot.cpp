/*
 * Starts slots that are web pages and talks with them while they are played. The start macro goes
 * to the slot's screen, checks the game and wrapper packages against their digests, starts the
 * app's web server and registers the load. A check calls complete() only for a whole package, so
 * otherwise the later steps don't run. During play, hear() routes the page's messages, and answers
 * go back through respond() with the id of their request.
 */
#include "features/slot/TesselSlot.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "features/slot/PlayingTesselSlotScreen.hpp"
#include "features/slot/SlotCommands.hpp"
#include "model/app/CachedData.hpp"
#include "model/machines/SlotLoads.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/value/Json.hpp"
#include "services/loads/AppFiles.hpp"
#include "services/native/WebServerInterface.hpp"
#include "services/network/CookiesProxy.hpp"

namespace kelo {

// ---- Messages from and to the page

void TesselSlotEventStrategy::connect() {
    // The bridge was copied from the slot in the constructor, so the screen must have set it
    // before this strategy is made.
    _bridge->sigMessage.add(this, &TesselSlotEventStrategy::hear);
}

void TesselSlotEventStrategy::hear(const TesselMessage& message) {
    using Events = TesselReceiveEvents;
    const std::string& event = message.event;
    if (event == Events::SOCIAL_SERVER_REQUEST) return relay(message.payload);
    if (event == Events::UPDATE_BALANCE) return bookCoins();
    if (event == Events::GAME_NOT_BUSY) return completeSpin();
    if (event == Events::REQUEST_SOUND_PREFERENCE) return tellSoundPreference();
    if (event == Events::GAME_READY) return core.send(NotesTessel::GAME_READY);
    // This event comes from the page itself or from the bridge, which makes one when it can't
    // decode an address.
    if (event == Events::DEFAULT_ERROR)
        return core.send(NotesApplication::UNCAUGHT_ERROR_FROM_SLOT,
                         std::make_exception_ptr(rt::Error{0, message.payload["errorMessage"].toText()}));
    logger<TesselSlotEventStrategy>().warning(
        "Unhandled message from Tessel slot. [" +
        rt::quoted(rt::json::write(Value::map({{"event", event}, {"payload", message.payload}}))) + "]");
}

// Refuses requests without an id. The player would pay for such a spin, but the page couldn't match its answer.
void TesselSlotEventStrategy::relay(const rt::Value& parameters) {
    if (!parameters[ServerRequestKeys::REQUEST_ID].toText().empty()) return request(parameters);
    logger<TesselSlotEventStrategy>().warning("Refused a request of a Tessel slot that has no requestId");
}

void TesselSlotEventStrategy::sendToGame(const Ref<rt::Xml>& document) {
    // Unlike an answer, this XML carries no request id and isn't passed through encodedUri()
    // separately.
    _bridge->send({TesselSendEvents::XML_EVENT, Value::map({{"xml", document->write()}})});
}

void TesselSlotEventStrategy::resetGame() {
    core.send(NotesTessel::RESETTING_GAME);
    _bridge->send({TesselSendEvents::RESET_GAME});
}

// The wager is charged when the answer arrives, before the page learns of it. An answer that isn't
// a GameProgressEventResult leaves progress null, so it announces no level-up, and it is followed
// by the sound preference while performedHandshake() is false.
void TesselSlotEventStrategy::sendAnswer(const Ref<rt::Xml>& document, const ServiceDelegate& call) {
    chargeWager();
    auto progress = call.answer<GameProgressEventResult>();
    respond(requestIdOf(call), *document, progress && progress->LevelUpDetails);
    if (!progress && !performedHandshake()) tellSoundPreference();
}

// The page gets the refusal in the form of an ordinary answer, under the id of its request. No
// wager is charged on this path.
void TesselSlotEventStrategy::refuse(const rt::String& requestId) {
    respond(requestId, *rt::make<rt::Xml>("<Events><InsufficientFundsEvent /></Events>"), false);
}

// Unless level-up overlays are suppressed, this adds an element to the caller's own document, so
// passing the same document twice would add it twice.
void TesselSlotEventStrategy::respond(const rt::String& requestId, rt::Xml& document, bool willLevelUp) {
    if (!core.proxy<CookiesProxy>().suppressLevelUpOverlays())
        document.root().append("AppNotificationPending").setText(willLevelUp ? "true" : "false");
    // The XML is encoded here and once more by the bridge: '<' becomes "%3C" and then "%253C".
    // After the address is decoded the page still sees "%3C" and has to decode the xml itself.
    _bridge->send(
        {TesselSendEvents::SOCIAL_SERVER_RESPONSE,
         Value::map({{ServerRequestKeys::REQUEST_ID, requestId}, {"xml", encodedUri(document.write())}})});
}

void TesselSlotEventStrategy::tellSoundPreference() {
    const bool isMute = core.proxy<MobileCachedDataProxy>().mute();
    _bridge->send({isMute ? TesselSendEvents::SOUND_OFF : TesselSendEvents::SOUND_ON});
}

// ---- Starting a slot

namespace {

// Checks that a package on the device is what the server has sent. If it isn't, it is downloaded again, and the
// player waits in the lobby.
class AbstractValidateChecksumDigestCommand : public rt::Async<Ref<IMobileSlotModel>> {
protected:
    virtual Ref<WebPackage> package(const IMobileSlotModel& slot) const = 0;

private:
    void run(Ref<IMobileSlotModel> slot) override {
        _slot = std::move(slot);
        _package = package(*_slot);
        // Remembered before anything asynchronous starts, so that a result which arrives after the
        // player has left this screen can be recognised and dropped.
        _screen = screen();
        if (rt::file::exists(_package->digests)) return validate();
        auto load =
            core().proxy<CacheableLoadManagerProxy>().load(_package->digestsUrl, _package->digests, true);
        load->sigComplete.once(this, &AbstractValidateChecksumDigestCommand::validate);
        // Without digests the package can't be checked, so the macro ends here without complete().
        load->sigFailed.once(this, [this](FileLoad& load) {
            if (screen() != _screen) return;
            send(NotesSlots::DOWNLOAD_SLOT_ERROR, {_slot, load.error, true});
            send(NotesViewState::GO_TO_LOBBY_SCREEN);
        });
    }
    void validate() {
        core().proxy<WebPackagesProxy>().validate(_package, this, [this](bool isWhole) {
            if (screen() != _screen) return;  // the player has left the screen
            if (isWhole) return complete();
            logger<WebPackagesProxy>().warning("The package " + _package->target.text() +
                                               " differs from its digests and is downloaded again");
            // The digests must go too: run() uses a file that exists and would compare the new
            // package with the old digests.
            rt::file::remove(_package->digests);
            rt::file::removeTree(_package->target);
            send(NotesViewState::GO_TO_LOBBY_SCREEN);
            send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, _slot);
        });
    }
    rt::Ref<rt::Mediator> screen() const {
        return rt::Ref(core().mediator(PlayingTesselSlotScreenMediator::NAME));
    }

    Ref<IMobileSlotModel> _slot;
    Ref<WebPackage> _package;
    rt::Ref<rt::Mediator> _screen;  // the screen on which the slot was started
};

class ValidateGameChecksumDigestCommand : public AbstractValidateChecksumDigestCommand {
    Ref<WebPackage> package(const IMobileSlotModel& slot) const override { return WebPackage::game(slot); }
};
class ValidateWrapperChecksumDigestCommand : public AbstractValidateChecksumDigestCommand {
    Ref<WebPackage> package(const IMobileSlotModel& slot) const override { return WebPackage::wrapper(slot); }
};

class StartWebServerCommand : public rt::Simple<> {
    void run() override {
        core().proxy<WebServerExtProxy>().serverInterface->startWebserver(tesselRootDirectory().text());
    }
};

class StopWebServerCommand : public rt::Simple<> {
    void run() override { core().proxy<WebServerExtProxy>().serverInterface->stopWebserver(); }
};

// The screen opens the page when the load starts. The load only starts if the app's own web server runs; otherwise
// another program's server might answer with a page of its own.
class LoadActiveTesselSlotCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override {
        auto active = rt::make<MobileTesselActiveSlot>(slot);
        auto& slots = core().proxy<MobileActiveSlotModuleProxy>();
        // Registering the start makes the screen open the page and set active->bridge, which is
        // why the bridge is tested right afterwards. It stays null without a server or a web view,
        // and both cases end in the same error.
        if (core().proxy<WebServerExtProxy>().serverInterface->isRunning())
            slots.registerSlotLoadStart(active);
        if (active->bridge) return slots.registerSlotLoadComplete({});
        logger<MobileTesselActiveSlot>().error("Slot [" + slot->id() + "] got no page or no web server");
        slots.giveUp("_errorTesselBootstrapMessage", "_errorTesselBootstrapTitle");
    }
};

class StartPlayingTesselSlotMacroCommand : public rt::AsyncMacro {
    void init() override {
        // The server step must precede the load, which gives up if isRunning() is false.
        steps<GoToPlayingSlotScreenCommand, ResetSlotLastPlayedDateCommand, ValidateGameChecksumDigestCommand,
              ValidateWrapperChecksumDigestCommand, StartWebServerCommand, LoadActiveTesselSlotCommand>();
    }
};

}  // namespace

// The server commands are also bound to notifications of their own, so the server can be started
// and stopped without starting a slot.
void bindTesselSlot(rt::Core& core) {
    core.bind<StartPlayingTesselSlotMacroCommand>(NotesTessel::START_PLAYING_SLOT);
    core.bind<StartWebServerCommand>(NotesWebServer::START_WEB_SERVER);
    core.bind<StopWebServerCommand>(NotesWebServer::STOP_WEB_SERVER);
}

}  // namespace kelo
