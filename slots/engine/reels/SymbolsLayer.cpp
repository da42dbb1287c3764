/*
 * Runs the spins of a row of reels. A frame callback adds up the time since the start of the spin
 * and takes each reel through waiting, starting, rolling, landing and resting. The result may come
 * before or after the reels have begun to roll; stopReels() needs both, and the time in _stopAt,
 * before it tells reels to stop from left to right. An empty _result stands for "no result yet",
 * so playReelAnimation() has to come before onUpdateResult(). Symbols are handled as numbers,
 * which index the textures and pivots of the shared look.
 */
#include "slots/engine/reels/SymbolsLayer.hpp"

#include <cmath>

#include "common/logger/Log.hpp"
#include "common/utils/Random.hpp"
#include "runtime/display/Touch.hpp"
#include "slots/engine/reels/OtherReels.hpp"

namespace slots {

constexpr const char* SCATTER = "S";

SymbolsLayer::SymbolsLayer(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin)
    : AbstractSlotComponent(parts, std::move(skin)),
      _anticipationDelay(this->skin().reelAnimationAnticipationExtraStopDelay) {}

void SymbolsLayer::init() {
    AbstractSlotComponent::init();
    // The look and the strips come first: the reels keep a reference to the look, and their first
    // columns are cut from the strips.
    makeLook();
    setRollingOrder(slotContext.symbolsRollingOrder);
    std::size_t longestStrip = 0;
    for (const Reel::Symbols& strip : _strips) longestStrip = std::max(longestStrip, strip.size());
    for (std::size_t i = 0; i < _strips.size(); ++i) {
        _reels.push_back({.reel = add(makeReel(*_look, int(i), longestStrip))});
        _reels[i].reel->show(randomColumn(i));
    }
    showInitialSymbols();

    name = "reels";
    // The clip covers the visible rows, which keeps the hidden rows out of sight. hit() and
    // localBounds() use it too.
    setClip(rt::Rect{0, 0, (skin().columnWidth + skin().columnGap) * skin().numberColumns,
                     _look->pitch() * _look->rows});
    setTouchable(slotContext.layout != SlotConfigConstants::WEB);
    sigTouch.add(this, [this](rt::TouchEvent& event) {
        if (event.on(*this, rt::Touch::Phase::began)) sigClick.dispatch();
    });
}

void SymbolsLayer::makeLook() {
    const double bounce = std::max(std::abs(skin().reelAnimationStartBounceBackDistance),
                                   std::abs(skin().reelAnimationEndBounceBackDistance));
    // The look is stored before it is complete because pitch() is needed to work out `hidden`.
    // makeSymbol looks up *_look when it is called, so the cells refer to the stored look.
    _look.emplace(
        ReelLook{.skin = skin(),
                 .makeSymbol = [this](rt::Point corner) { return getNewSymbolImage(*_look, corner); },
                 .rows = slotContext.visibleSymbolsPerReel,
                 .hidden = 1,
                 .scale = slotContext.symbolScale(),
                 .resting = {},
                 .rolling = {},
                 .pivots = {}});
    // Enough rows to fill the gap that the larger bounce opens: a bounce of 130 with a pitch of
    // 100 needs 2. Reel::move() relies on at least one.
    _look->hidden = std::max(1, int(std::ceil(bounce / _look->pitch())));
    for (std::size_t i = 0; i < slotContext.symbolIDs.size(); ++i) addLook(slotContext.symbolIDs[i], i);
}

void SymbolsLayer::addLook(const std::string& symbol, std::size_t number) {
    // A texture listed under the symbol's name wins over the one at its position in the ordered
    // list. If neither exists, the result is an empty texture.
    auto find = [&](const auto& byName, const Textures& inOrder) {
        const auto named = byName.find(symbol);
        return named != byName.end()     ? named->second
               : number < inOrder.size() ? inOrder[number]
                                         : rt::Texture();
    };
    const rt::Texture resting = find(skin().symbolTexturesWithID, skin().symbolTextures),
                      rolling = find(skin().blurredSymbolTexturesWithID, skin().blurredSymbolTextures);
    const auto exceptions = symbolIDExceptions();
    if (!resting && std::find(exceptions.begin(), exceptions.end(), symbol) == exceptions.end())
        rt::fail(0, "elements.tsv, " + std::string(NAME) +
                        " symbolTextures: there is no picture for the symbol " + symbol);
    _look->resting.push_back(resting);
    // A symbol without a blurred picture rolls with its resting one.
    _look->rolling.push_back(rolling ? rolling : resting);
    const auto pivot = skin().symbolImagePivotPoints.find(symbol);
    // The look points into the skin's map, so the entry has to stay there as long as the look is
    // used.
    _look->pivots.push_back(pivot != skin().symbolImagePivotPoints.end() ? &pivot->second : nullptr);
}

Ref<SymbolImage> SymbolsLayer::getNewSymbolImage(const ReelLook& look, rt::Point corner) {
    return rt::make<SymbolImage>(look, corner);
}

Ref<Reel> SymbolsLayer::makeReel(const ReelLook& look, int index, std::size_t longestStrip) {
    switch (skin().rolling) {
        case SymbolsLayerSkin::Rolling::symbols: return rt::make<Reel>(look, index, longestStrip);
        case SymbolsLayerSkin::Rolling::canvas:
            return rt::make<CanvasReel>(look, index, longestStrip, getCanvas(CanvasReel::sizeOf(look)));
        case SymbolsLayerSkin::Rolling::movie: skin().require({"texturesReelAnimation"});
    }
    return rt::make<MovieReel>(look, index, longestStrip,
                               getMovieClip(skin().texturesReelAnimation, skin().reelAnimationFPS));
}

// The gaps between the symbols can be touched too.
rt::Node* SymbolsLayer::hit(rt::Point local) {
    return visible() && touchable() && clip()->contains(local) ? this : nullptr;
}

SymbolsLayer::Grid SymbolsLayer::symbolGrid() const {
    Grid grid;
    for (const Motion& motion : _reels) grid.push_back(motion.reel->cells());
    return grid;
}

// ---- Columns

void SymbolsLayer::setRollingOrder(const ReelStrips& strips) {
    _strips.assign(std::size_t(skin().numberColumns), {});
    // A reel that has no strip of its own rolls through the symbol IDs in their order. Reels that
    // are rolling have copied their strip in roll(), but columnOf() uses the new strips at once.
    for (std::size_t i = 0; i < _strips.size(); ++i)
        for (const std::string& symbol : i < strips.size() ? strips[i] : slotContext.symbolIDs)
            _strips[i].push_back(numberOf(symbol));
}

void SymbolsLayer::showInitialSymbols() {
    const std::vector<std::string> symbols = initialSymbolPositions();
    const std::size_t rows = std::size_t(_look->rows);
    // The list is flat, and a reel whose part is incomplete keeps its random column. With 3 rows
    // and 7 symbols, reels 0 and 1 are set and the seventh symbol is ignored.
    for (std::size_t i = 0; i < _reels.size() && (i + 1) * rows <= symbols.size(); ++i) {
        Reel::Symbols column;
        for (std::size_t row = 0; row < rows; ++row) column.push_back(numberOf(symbols[i * rows + row]));
        _reels[i].reel->show(columnOf(i, column));
    }
}

int SymbolsLayer::numberOf(const std::string& symbol) const {
    const auto& ids = slotContext.symbolIDs;
    const auto found = std::find(ids.begin(), ids.end(), symbol);
    if (found != ids.end()) return int(found - ids.begin());
    kelo::logger<SymbolsLayer>().error("Can not find symbol image texture by id:" + symbol);
    // An unknown symbol is shown as the first one, so that the number remains a valid index.
    return 0;
}

// The symbols of a strip from `start` on. After its end the strip starts again.
static Reel::Symbols pieceOf(const Reel::Symbols& strip, std::size_t start, int length) {
    Reel::Symbols piece;
    for (std::size_t i = 0; i < std::size_t(length); ++i) piece.push_back(strip[(start + i) % strip.size()]);
    return piece;
}

Reel::Symbols SymbolsLayer::randomColumn(std::size_t reel) const {
    const int last = int(_strips[reel].size()) - 1;
    return pieceOf(_strips[reel], std::size_t(kelo::randomRange(0, last)), _look->rows + 2 * _look->hidden);
}

// Adds the hidden rows to the symbols of a result. They are the neighbours that the symbols have on the strip, or
// random symbols if the strip doesn't have them in this order. Rows that are missing in the result are random too.
Reel::Symbols SymbolsLayer::columnOf(std::size_t reel, const Reel::Symbols& symbols) const {
    const Reel::Symbols& strip = _strips[reel];
    // The first match counts. The strip's length is added before stepping back so that the start
    // can't go below zero: with 5 symbols, 3 rows, 1 hidden row and a match at 0, the piece starts
    // at 4 and holds 4, 0, 1, 2, 3.
    for (std::size_t start = 0; start < strip.size(); ++start)
        if (pieceOf(strip, start, _look->rows) == symbols)
            return pieceOf(strip, start + strip.size() - std::size_t(_look->hidden) % strip.size(),
                           _look->rows + 2 * _look->hidden);
    Reel::Symbols column = randomColumn(reel);
    // This overwrites the visible rows from the top. There must be no more symbols than visible
    // rows; readResult() and showInitialSymbols() see to that.
    std::copy(symbols.begin(), symbols.end(), column.begin() + _look->hidden);
    return column;
}

void SymbolsLayer::readResult(const SpinResponseVO& result) {
    _result.clear();
    if (result.reels.size() != _reels.size())
        kelo::logger<SymbolsLayer>().error(
            "Spin result is invalid: number reels is expected to be:" + std::to_string(_reels.size()) +
            ",but get:" + std::to_string(result.reels.size()));
    // Even an invalid result gives one column per reel, so the spin can still end. If the number
    // of reels is wrong, the columns are random; surplus rows are dropped.
    for (std::size_t i = 0; i < _reels.size(); ++i) {
        Reel::Symbols symbols;
        if (result.reels.size() == _reels.size()) {
            for (const SymbolVO& symbol : result.reels[i].symbols)
                if (int(symbols.size()) < _look->rows) symbols.push_back(numberOf(symbol.symbolName));
            if (i == 0 && int(symbols.size()) < _look->rows)
                kelo::logger<SymbolsLayer>().error(
                    "Spin result is invalid: it has " + std::to_string(symbols.size()) +
                    " rows, but visibleSymbolsPerReel is " + std::to_string(_look->rows));
        }
        _result.push_back(columnOf(i, symbols));
    }
}

// ---- A spin

constexpr rt::Ms FORCED_STOP = 120_ms;  // from the player's press to the first reel's stop

void SymbolsLayer::playReelAnimation() {
    _time = {};
    _rolling = _stopping = 0;
    // _stopAt and _anticipationReels may keep old values, because they aren't used until a new
    // result has filled _result.
    _result.clear();
    _isStopForced = false;
    for (Motion& motion : _reels) {
        motion.phase = Phase::waiting;
        motion.reel->shift(0);
    }
    if (!_frames)
        _frames = onFrame(this, static_cast<void (SymbolsLayer::*)(rt::Ms)>(&SymbolsLayer::advance));
}

void SymbolsLayer::onUpdateResult(const SpinResponseVO& result) {
    if (_stopping > 0) return;  // a second result comes too late once a reel stops
    // This has to be read before readResult() fills _result.
    const bool isSecond = !_result.empty();
    readResult(result);
    _anticipationReels = result.anticipationReels;
    // A second result replaces the first and lets the reels stop without further delay. If the
    // player has already asked for a stop, the short forced delay counts instead of the minimum
    // time.
    _stopAt = _isStopForced ? _time + FORCED_STOP : isSecond ? _time : minimumTime();
    announceReadiness();
}

void SymbolsLayer::announceReadiness() {
    // Called when a result arrives and when the last reel begins to roll, since either can come
    // last. A second result can send the signal again.
    if (!_result.empty() && _rolling == _reels.size()) sigReelReadyToStop.dispatch();
}

void SymbolsLayer::requestUserStopReels() {
    // Landing counts as stopped here, so the request is refused from the moment the first reel
    // starts its final bounce.
    if (_stopping > 0 && isStoppedBefore(1)) return;
    _isStopForced = true;
    _stopAt = _time + FORCED_STOP;
}

void SymbolsLayer::resetReelAnimations(bool isRandom) {
    for (std::size_t i = 0; i < _reels.size(); ++i) {
        // rest() shows the new result on reels that stopOn() has reached. The others go back to
        // the column they had before the spin.
        isRandom ? _reels[i].reel->show(randomColumn(i)) : _reels[i].reel->rest();
        _reels[i].phase = Phase::resting;
    }
    endSpin();
}

void SymbolsLayer::endSpin() {
    Object::end(std::exchange(_frames, 0));
}

// The time after which the first reel may stop: the spin lasts as long as the skin says, but at least so long that
// each reel rolls for half a second.
rt::Ms SymbolsLayer::minimumTime() const {
    constexpr rt::Ms LEAST_LOOP = 500_ms;
    const rt::Ms start = skin().numberColumns * skin().reelAnimationStartDelay +
                         skin().reelAnimationStartBounceBackDuration,
                 stop = skin().numberColumns * skin().reelAnimationStopDelay +
                        skin().reelAnimationEndBounceBackDuration;
    // With 5 reels, start delay 100 ms and start bounce 200 ms, the first value is 700 + 500 =
    // 1200 ms. With stop delay 200 ms, end bounce 300 ms and a desired total of 3000 ms, the
    // second is 3000 - 1300 = 1700 ms, which wins.
    return std::max(start + LEAST_LOOP, skin().reelAnimationDesiredTotalDuration - stop);
}

void SymbolsLayer::advance(rt::Ms elapsed) {
    _time += elapsed;
    for (std::size_t i = 0; i < _reels.size(); ++i) advance(i, elapsed);
    // This follows the reels' own steps, so a reel that begins to land in this frame can release
    // the next one in the same frame.
    stopReels();
    // The signal is sent last because its receivers may start the next spin at once. All reels are checked because
    // the last one may come to rest before others if the player has stopped them.
    const bool isAtRest = std::all_of(_reels.begin(), _reels.end(),
                                      [](const Motion& motion) { return motion.phase == Phase::resting; });
    // For the last reel, `since` lies ahead by reelAnimationCompleteDelay, which holds back the
    // final signal.
    if (!isAtRest || _time < _reels.back().since) return;
    // The callback ends before the signal goes out; otherwise this would end the one of a spin
    // that a receiver has just started.
    endSpin();
    sigReelSpinComplete.dispatch(lastReel());
}

void SymbolsLayer::advance(std::size_t index, rt::Ms elapsed) {
    Motion& motion = _reels[index];
    auto partOf = [inPhase = _time - motion.since](rt::Ms duration) {
        // A duration of 0 gives 1 at once and isn't divided by.
        return inPhase < duration ? inPhase / duration : 1;
    };
    switch (motion.phase) {
        case Phase::resting: return;
        case Phase::waiting:
            if (_time < index * skin().reelAnimationStartDelay) return;
            motion.phase = Phase::starting;
            motion.since = _time;
            return sigReelStarting.dispatch();
        case Phase::starting: {
            const double part = partOf(skin().reelAnimationStartBounceBackDuration);
            // The easing ends at 1, so the reel is at the full bounce distance, the same offset
            // that startRolling() passes to roll().
            if (part >= 1) return startRolling(index);
            return motion.reel->shift(rt::ease::backIn(part) * skin().reelAnimationStartBounceBackDistance);
        }
        case Phase::rolling:
            motion.reel->move(elapsed / 1_s * speedOf(index));
            // The bounce covers the last stretch. With a distance of 40, the reel lands once 40 or
            // less is left, and the result starts 40 above its place. With -20 it first rolls 20
            // too far and then comes back.
            if (!motion.reel->isStopping() ||
                motion.reel->distanceLeft() > skin().reelAnimationEndBounceBackDistance)
                return;
            motion.phase = Phase::landing;
            motion.since = _time;
            motion.from = -skin().reelAnimationEndBounceBackDistance;
            // Ends the rolling and fills in the hidden rows below, which stopOn() leaves out. It
            // also sets the offset to 0, so the shift has to follow.
            motion.reel->show(_result[index]);
            motion.reel->shift(motion.from);
            return sigReelStopping.dispatch(int(index));
        case Phase::landing: {
            const rt::Ms duration = _isStopForced ? skin().reelAnimationUserForcedEndBounceBackDuration
                                                  : skin().reelAnimationEndBounceBackDuration;
            const double part = partOf(duration);
            // The offset shrinks to 0 as the easing reaches 1: from -40, an eased value of 0.75
            // leaves -10.
            motion.reel->shift(motion.from * (1 - motion.reel->landing()(part, duration)));
            if (part < 1) return;
            motion.phase = Phase::resting;
            motion.since = _time + (int(index) == lastReel() ? skin().reelAnimationCompleteDelay : 0_ms);
            // The last reel's signal is left to advance(elapsed), which waits for the other reels
            // and the delay.
            if (int(index) != lastReel()) sigReelSpinComplete.dispatch(int(index));
        }
    }
}

void SymbolsLayer::startRolling(std::size_t index) {
    Motion& motion = _reels[index];
    motion.phase = Phase::rolling;
    const int last = int(_strips[index].size()) - 1;
    motion.reel->roll(_strips[index], std::size_t(kelo::randomRange(0, last)),
                      skin().reelAnimationStartBounceBackDistance);
    if (++_rolling > 1) sigLoopReelAnimationsStarted.dispatch();
    if (_rolling < _reels.size()) return;
    // The result may have arrived while reels were still starting.
    announceReadiness();
    sigAllLoopingReelAnimationsStarted.dispatch();
}

bool SymbolsLayer::isAnticipated(std::size_t reel) const {
    const auto& suspense = _anticipationReels;
    return !_isStopForced && std::find(suspense.begin(), suspense.end(), int(reel)) != suspense.end();
}

// A reel that stops later for suspense may roll at a different speed while it is the next to stop.
double SymbolsLayer::speedOf(std::size_t reel) const {
    // A negative anticipation speed leaves the usual one in force. The reel before must have come
    // to rest; landing isn't enough here, unlike in isStoppedBefore().
    const bool isWatched = skin().anticipationRollingSpeed >= 0 && !_result.empty() && reel > 0 &&
                           _reels[reel - 1].phase == Phase::resting && isAnticipated(reel);
    return isWatched ? skin().anticipationRollingSpeed : skin().rollingSpeed;
}

// Each reel waits until the one before it has landed, and longer if it stops later for suspense.
void SymbolsLayer::stopReels() {
    // A forced stop doesn't wait for the reel before to land. The loop can stop several reels in
    // one frame if the delay between them is 0.
    while (!_result.empty() && _rolling == _reels.size() && _stopping < _reels.size() && _time >= _stopAt &&
           (_isStopForced || isStoppedBefore(_stopping))) {
        _reels[_stopping].reel->stopOn(_result[_stopping]);
        ++_stopping;
        // _stopping already names the next reel, so this asks whether that one is to be held back.
        // With a stop delay of 200 ms and an anticipation delay of 1500 ms, it waits at least 1700
        // ms from now. The first reel gets no such extra delay.
        _stopAt = _time + (_isStopForced              ? skin().reelAnimationUserForcedStopDelay
                           : isAnticipated(_stopping) ? skin().reelAnimationStopDelay + _anticipationDelay
                                                      : skin().reelAnimationStopDelay);
    }
}

bool SymbolsLayer::isStoppedBefore(std::size_t index) const {
    return index == 0 || _reels[index - 1].phase == Phase::landing ||
           _reels[index - 1].phase == Phase::resting;
}

// ---- Landing animations

bool SymbolsLayer::playSymbolLandingAnimationsOnReel(int reel, bool isBonusEligible) {
    constexpr const char* LANDING = "landingSymbol";
    bool hasBegun = false;
    for (const Ref<SymbolImage>& cell : _reels.at(std::size_t(reel)).reel->cells()) {
        const std::string& symbol = slotContext.symbolIDs[std::size_t(cell->symbol())];
        const auto frames = skin().symbolLandingAnimationWithID.find(symbol);
        if (frames == skin().symbolLandingAnimationWithID.end() || (symbol == SCATTER && !isBonusEligible))
            continue;
        auto clip = getMovieClip(frames->second, skin().landingAnimationFPS);
        clip->setPivot({clip->width() / 2, clip->height() / 2});
        // The fixed key means that a new landing clip replaces one still attached to this cell.
        cell->setAttachedObject(LANDING, clip);
        // Alpha is used because an invisible cell would hide its attached clip as well.
        if (skin().hideSymbolImageWhenLandingMovieIsPlaying) cell->setAlpha(0);
        // The cell holds the clip through its attached nodes, so a Ref to the cell in this handler
        // would make the two keep each other alive.
        clip->sigFinished.once(this, [this, reel, cell = cell.get()] {
            cell->removeAttachedObject(LANDING);
            cell->setAlpha(1);
            sigSymbolLandingAnimationsComplete.dispatch(reel);
        });
        clip->play();
        hasBegun = true;
    }
    return hasBegun;
}

}  // namespace slots
