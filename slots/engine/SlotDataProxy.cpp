#include "slots/engine/SlotDataProxy.hpp"

#include <algorithm>

#include "common/logger/Log.hpp"
#include "runtime/value/Number.hpp"
#include "slots/engine/Notes.hpp"

namespace slots {

// ---- SlotContextProxy

void SlotContextProxy::onRegister() {
    core().service<SlotRequestService>()->sigAppDebugMode.add(this, &SlotContextProxy::setDebug);
}

void SlotContextProxy::setDebug(bool isDebug) {
    if (std::exchange(slotContext->isDebug, isDebug) != isDebug)
        send(NotesApplication::APPLICATION_DEBUG_MODE_CHANGED, isDebug);
}

// ---- SlotDataProxy: bets

static std::string listed(const std::vector<double>& coinSizes) {
    std::string list;
    for (double size : coinSizes) list += (list.empty() ? "" : ",") + rt::numberText(size);
    return list;
}

bool SlotDataProxy::isOffered(double coinSize) const {
    return std::find(_coinSizes.begin(), _coinSizes.end(), coinSize) != _coinSizes.end();
}

void SlotDataProxy::onRegister() {
    _context = core().proxy<SlotContextProxy>().slotContext;
    auto service = core().service<SlotRequestService>();
    service->sigHandShakeResponse.add(this, &SlotDataProxy::begin);
    service->sigCoinSizeUpdate.add(this, &SlotDataProxy::updateCoinSizes);
    service->sigSpinResponse.add(this, &SlotDataProxy::readSpin);
}

void SlotDataProxy::begin(const Ref<HandshakeResponseVO>& handshake) {
    const int lines =
        _context->initialBetLines > 0 ? _context->initialBetLines : handshake->betLines->selectedBetLines;
    _coinSizes = handshake->coinSizes->availableCoinSizes;
    selectCoinSize(handshake->coinSizes->selectedCoinSize);
    setBetLines(handshake->freeSpins.freeSpinsRemaining > 0 ? handshake->betLines->selectedBetLines : lines);
    _freeSpins = -1;  // announces the number in any case: after a reset, the game may show an older one
    setFreeSpins(handshake->freeSpins, 0);  // 0: they don't count as won by the last spin
    send(NotesApplication::HANDSHAKE_COMPLETE);
}

// This response may have been requested before a spin and arrive after it. Its free spins may be outdated, so they
// are ignored.
void SlotDataProxy::updateCoinSizes(const Ref<HandshakeResponseVO>& handshake) {
    if (!handshake->coinSizes)
        return kelo::logger<SlotDataProxy>().warning("An update of the coin sizes brings none");
    _coinSizes = handshake->coinSizes->availableCoinSizes;
    selectCoinSize(isOffered(_coinSize) ? _coinSize : handshake->coinSizes->selectedCoinSize);
    send(NotesApplication::HANDSHAKE_COMPLETE);
    send(NotesApplication::NEW_GAME_EVENT);
}

// If the size is not on offer, an error is logged and the player keeps the present size. At the start there is none yet,
// so the smallest one is taken.
void SlotDataProxy::selectCoinSize(double coinSize) {
    if (!isOffered(coinSize)) {
        kelo::logger<SlotDataProxy>().error(
            "Invalid coin size :" + rt::numberText(coinSize) +
            ", as it is not a member of availableCoinsizes:" + listed(_coinSizes));
        coinSize = isOffered(_coinSize) ? _coinSize : _coinSizes.front();
    }
    setCoinSize(coinSize);
    send(NotesGameDataUpdate::AVAILIABLE_COIN_SIZES_CHANGED);
}

void SlotDataProxy::setCoinSize(double coinSize) {
    if (!isOffered(coinSize))
        return kelo::logger<SlotDataProxy>().error(
            "Supplied coinSize:" + rt::numberText(coinSize) +
            " is not inclusive in availableCoinsizes:" + listed(_coinSizes));
    if (std::exchange(_coinSize, coinSize) != coinSize) send(NotesGameDataUpdate::COIN_SIZE_CHANGED);
}

void SlotDataProxy::setBetLines(int betLines) {
    if (betLines <= 0 || betLines == _betLines) return;
    _betLines = betLines;
    send(NotesGameDataUpdate::NUMBER_LINE_CHANGED);
}

// ---- Spins

SpinRequest SlotDataProxy::nextSpin() {
    _isAnswered = false;
    return {.isFreeSpin = isSpinFree(),
            .betLines = _betLines,
            .maxBetLines = maxBetLines(),
            .coinSize = _coinSize,
            .result = debugResult,
            .custom = customResult};
}

void SlotDataProxy::readSpin(const Ref<SpinResponseVO>& spin) {
    _spin = spin;
    _wins = WinVoIterator(spin->wins);
    _isAnswered = true;
    send(NotesGameDataUpdate::SPIN_RESPONSE_RECIEVED);
    send(NotesApplication::APPLICATION_BALANCE_UPDATE_REQUEST);
    if (spin->isWinningSpin()) send(NotesGameDataUpdate::WINNING_RESPONSE_RECIEVED);
    setFreeSpins(spin->freeSpins, _freeSpins);
}

void SlotDataProxy::setFreeSpins(const FreeSpinsVO& round, int before) {
    _previousFreeSpins = before;
    if (const int left = round.freeSpinsRemaining; left != _freeSpins) {
        _freeSpins = left;
        send(NotesGameDataUpdate::NUMBER_FREE_SPIN_CHANGED, left);
    }
    if (std::exchange(_accumulativeWins, round.accumulativeWin) != round.accumulativeWin)
        send(NotesGameDataUpdate::ACCUMULATIVE_WIN_UPDATED);
}

// Each free spin uses up one of the remaining free spins, and may win more.
int SlotDataProxy::freespinsGained() const {
    return _previousFreeSpins > 0 ? _freeSpins - _previousFreeSpins + 1 : 0;
}

void SlotDataProxy::countFreespinsGained() {
    if (freespinsGained() == 0) return;
    _previousFreeSpins = 0;
    send(NotesGameDataUpdate::NUMBER_FREE_SPIN_CHANGED, _freeSpins);
}

void SlotDataProxy::setWinningSymbolBounds(std::vector<rt::Rect> bounds) {
    _winningSymbolBounds = std::move(bounds);
    send(NotesGameDataUpdate::WINNING_SYMBOLS_BOUNDS_UPDATED);
}

}  // namespace slots
