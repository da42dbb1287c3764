#include "features/slot/ActiveSlotModuleProxy.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "services/network/AMFServiceProxy.hpp"

namespace kelo {

// ---- Starting and ending a slot

void MobileActiveSlotModuleProxy::registerSlotLoadStart(const Ref<ActiveSlot>& slot) {
    constexpr rt::Ms PATIENCE = 45_s;
    disposeActiveSlot(true);
    _activeSlot = slot;
    _patience = Timeout::after(this, PATIENCE, [this] {
        if (isGivenUp() || performedHandshake() || activeSlot()->slotModel->isTessel()) return;
        logger<ActiveSlot>().error("Slot [" + activeSlot()->id() +
                                   "] has never asked for its handshake, or got no answer");
        giveUp("errorBadHandshake");
    });
    send(NotesSlots::ACTIVE_SLOT_LOAD_STARTED, slot->slotModel);
}

void MobileActiveSlotModuleProxy::registerSlotLoadComplete(const Ref<SlotLaunch>& launch) {
    try {
        Ref<rt::Node> view = _activeSlot->initialiseSlot(launch);
        _latestDetails = _activeSlot->getSlotDetails();
        _strategy = createStrategy(core(), _activeSlot);
        _strategy->sigServerRequest.add(this, [this](const Ref<ServiceDelegate>& call) {
            // The player has left while the slot was opening, so it doesn't know that yet.
            if (!performedHandshake() && !core().proxy<ApplicationStatusProxy>().isActive)
                sendDataToSlotModule("ApplicationDeactivated");
            _isUpdating ? invokeUpdate(call) : invoke(call);
        });
        _strategy->connect();
        send(NotesSlots::ACTIVE_SLOT_INITIALISED, view);
    } catch (const std::exception& error) {
        rt::Inside::takeFault();  // the error is handled here
        send(NotesSlots::ACTIVE_SLOT_LOAD_ERROR, rt::make<Q9Error>(0, error.what()));
    }
}

void MobileActiveSlotModuleProxy::disposeActiveSlot(bool updateUsersState) {
    if (!_activeSlot) return;
    _patience = nullptr;
    _nextUpdate->stop();
    const auto slot = std::exchange(_activeSlot, nullptr);
    const auto strategy = std::exchange(_strategy, nullptr);
    const bool hasMissedAnswer = std::exchange(_hasMissedAnswer, false);
    _isGivenUp = false;
    ++_round;
    if (strategy && updateUsersState) strategy->bookAll();
    if (strategy) strategy->close();
    slot->close();
    if (!updateUsersState) return;
    if (hasMissedAnswer) send(NotesActiveSlot::ANSWER_MISSED);
    send(NotesSlots::ACTIVE_SLOT_UNLOADED);
}

void MobileActiveSlotModuleProxy::giveUp(std::string_view message, std::string_view title) {
    if (std::exchange(_isGivenUp, isActiveSlot())) return;
    auto error = rt::make<NonFatalErrorVO>(message);
    if (!title.empty()) error->titleLocaleKey = title;
    error->onCloseNotificationName = NotesViewState::GO_TO_LOBBY_SCREEN.name;
    send(NotesApplication::NON_FATAL_ERROR, error);
}

// ---- Messages from the lobby to the slot

template <class F>
void MobileActiveSlotModuleProxy::guarded(F run) {
    try {
        run();
    } catch (...) {
        rt::Inside::takeFault();
        send(NotesApplication::UNCAUGHT_ERROR_FROM_SLOT, std::current_exception());
    }
}

void MobileActiveSlotModuleProxy::sendDataToSlotModule(const std::string& event) {
    if (!_strategy) return;
    guarded([&] { _strategy->sendToGame(rt::make<rt::Xml>("<Events><" + event + " /></Events>")); });
}

void MobileActiveSlotModuleProxy::updateCoinSizes() {
    if (!_strategy || !_activeSlot->supports(SlotCapability::UPDATE_COIN_SIZES)) return resetSlot();
    _isUpdating = true;
    sendDataToSlotModule("UpdateCoinSizes");
    _isUpdating = false;
}

void MobileActiveSlotModuleProxy::resetSlot() {
    if (!_strategy) return;
    _strategy->bookAll();                               // the game won't report the rest of its spin any more
    if (!_activeSlot->slotModel->isTessel()) ++_round;  // a web page matches answers to its requests itself
    guarded([this] { _strategy->resetGame(); });
}

// ---- Requests from the slot to the game service

void MobileActiveSlotModuleProxy::invoke(const Ref<ServiceDelegate>& call) {
    call->sigComplete.once(this, [this, round = _round](ServiceDelegate& call) { answered(call, round); });
    core().proxy<AMFServiceProxy>().invoke(call,
                                           "The server refuses what " + _activeSlot->id() + " asks for: ");
}

// The player hasn't asked for new coin sizes, so a failure doesn't end the game: it asks again later.
void MobileActiveSlotModuleProxy::invokeUpdate(const Ref<ServiceDelegate>& call) {
    call->sigComplete.once(this, [this, round = _round](ServiceDelegate& call) {
        if (round == _round) call.success() ? _nextUpdate->stop() : _nextUpdate->reset();
        if (call.success()) answered(call, round);
    });
    core().proxy<AMFServiceProxy>().invoke(call, {}, false);
}

void MobileActiveSlotModuleProxy::answered(ServiceDelegate& call, int round) {
    using Verdict = AbstractGameEventStrategy::Verdict;
    if (round != _round) return bookLate(call);
    if (call.isUnresolved()) {
        _hasMissedAnswer = true;
        // The message about the connection may be an older one, which leads nowhere.
        if (!performedHandshake()) return send(NotesViewState::GO_TO_LOBBY_SCREEN);
    }
    guarded([&, strategy = _strategy] {  // the answer may end the slot, so `strategy` is kept here
        switch (strategy->handleAnswer(call)) {
            case Verdict::DONE: return;
            case Verdict::ASK_AGAIN: return invoke(Ref(&call));
            case Verdict::GIVE_UP:
                return giveUp(messageFor(core(), "errorBadHandshake", call.result()->StatusMessage));
        }
    });
}

// Handles an answer that came after the game was left or reset: the player still gets what it brings.
void MobileActiveSlotModuleProxy::bookLate(const ServiceDelegate& call) {
    if (call.isUnresolved()) return send(NotesActiveSlot::ANSWER_MISSED);
    const auto result = call.answer<GameProgressEventResult>();
    if (!result) return;
    announceProgress(core(), result);
    send(NotesBalance::GET_BALANCE_FROM_SERVER);
}

}  // namespace kelo
