#pragma once
#include "slots/engine/reels/Reel.hpp"
#include "slots/engine/skin/Component.hpp"
#include "slots/engine/SpinResult.hpp"

namespace slots {

// The reels. A spin begins with playReelAnimation(); its result is shown when it is there and the reels have rolled for
// a while, one reel after the other. Whatever comes, each spin ends with the last reel's sigReelSpinComplete.
class SymbolsLayer : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ISymbolsLayer";

    SymbolsLayer(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin);
    void init() override;
    rt::Node* hit(rt::Point local) override;
    rt::Rect localBounds() const override { return clip().value_or(rt::Rect{}); }  // its window

    void playReelAnimation();
    void onUpdateResult(const SpinResponseVO& result);
    void requestUserStopReels();                         // as soon as possible; too late once one stops
    bool isStopForced() const { return _isStopForced; }  // so nobody waits for a reel
    void resetReelAnimations(bool isRandom = false);     // at once, without a word; on any symbols, if wanted
    void updateAnticipationTimes(rt::Ms delay) { _anticipationDelay = delay; }

    // What rolls past from the next spin on: for free spins a game may have other reels.
    void setRollingOrder(const ReelStrips& strips);

    // Of the symbols on a reel that have one; the scatter's only when it may still win. False: none has begun.
    bool playSymbolLandingAnimationsOnReel(int reel, bool isBonusEligible);
    virtual void playAnticipationAnimation(int /*reel*/) {}  // for games that show what is worth waiting for

    using Grid = std::vector<std::vector<Ref<SymbolImage>>>;  // reel by reel, from the top
    Grid symbolGrid() const;
    int lastReel() const { return int(_reels.size()) - 1; }

    rt::Signal<> sigClick;  // on the reels
    rt::Signal<> sigReelStarting;
    rt::Signal<> sigLoopReelAnimationsStarted;        // another reel rolls, but the first
    rt::Signal<> sigAllLoopingReelAnimationsStarted;  // now they all do
    rt::Signal<> sigReelReadyToStop;                  // and the result is there
    rt::Signal<int> sigReelStopping;                  // it has hit the bottom, and bounces
    rt::Signal<int> sigReelSpinComplete;
    rt::Signal<int> sigSymbolLandingAnimationsComplete;  // of a symbol on that reel

protected:
    // Symbols that may have no picture. A game that has some draws them itself, in cells of its own.
    virtual std::vector<std::string> symbolIDExceptions() const { return {"ST1", "ST2"}; }
    virtual Ref<SymbolImage> getNewSymbolImage(const ReelLook& look, rt::Point corner);
    // For games whose reels roll in a way of their own.
    virtual Ref<Reel> makeReel(const ReelLook& look, int index, std::size_t longestStrip);
    // What the reels show before the first spin, from the top of the first one; without it, a piece of each strip.
    virtual std::vector<std::string> initialSymbolPositions() const { return {}; }

private:
    enum class Phase { resting, waiting, starting, rolling, landing };
    struct Motion {
        Ref<Reel> reel;
        Phase phase = Phase::resting;
        rt::Ms since{};   // the time at which the phase began
        double from = 0;  // the offset at that time
    };

    const SymbolsLayerSkin& skin() const { return componentSkin<SymbolsLayerSkin>(); }
    void makeLook();
    void addLook(const std::string& symbol, std::size_t number);
    void showInitialSymbols();
    int numberOf(const std::string& symbol) const;
    Reel::Symbols randomColumn(std::size_t reel) const;
    Reel::Symbols columnOf(std::size_t reel, const Reel::Symbols& symbols) const;
    void readResult(const SpinResponseVO& result);
    rt::Ms minimumTime() const;
    void announceReadiness();
    bool isAnticipated(std::size_t reel) const;
    double speedOf(std::size_t reel) const;

    void advance(rt::Ms elapsed);
    void advance(std::size_t index, rt::Ms elapsed);
    void startRolling(std::size_t index);
    void stopReels();
    bool isStoppedBefore(std::size_t index) const;
    void endSpin();

    std::optional<ReelLook> _look;
    std::vector<Motion> _reels;
    std::vector<Reel::Symbols> _strips;  // of small numbers, from the top

    rt::Ms _time{}, _stopAt{};  // since the spin began
    std::size_t _rolling = 0;   // reels that do, or did in this spin
    std::size_t _stopping = 0;  // those that know their result
    std::vector<Reel::Symbols> _result;
    std::vector<int> _anticipationReels;
    rt::Ms _anticipationDelay;
    bool _isStopForced = false;
    rt::Id _frames = 0;
};

}  // namespace slots
