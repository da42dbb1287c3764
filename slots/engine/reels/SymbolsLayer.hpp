#pragma once
#include "slots/engine/reels/Reel.hpp"
#include "slots/engine/skin/Component.hpp"
#include "slots/engine/SpinResult.hpp"

namespace slots {

// The reels. playReelAnimation() starts a spin, and onUpdateResult() sets its result. Once the result is there and
// the reels have rolled for a while, they stop one after the other. Each spin ends with sigReelSpinComplete for the
// last reel, unless it is reset.
class SymbolsLayer : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ISymbolsLayer";

    SymbolsLayer(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin);
    void init() override;
    rt::Node* hit(rt::Point local) override;
    rt::Rect localBounds() const override { return clip().value_or(rt::Rect{}); }  // the visible area

    void playReelAnimation();
    void onUpdateResult(const SpinResponseVO& result);
    void requestUserStopReels();  // stops them quickly; ignored once the first one has landed
    bool isStopForced() const { return _isStopForced; }  // then no reel stops later for suspense
    void resetReelAnimations(bool isRandom = false);     // stops at once, without signals
    void updateAnticipationTimes(rt::Ms delay) { _anticipationDelay = delay; }

    // Sets the symbols that roll past from the next spin on.
    void setRollingOrder(const ReelStrips& strips);

    // Plays the landing animations of the symbols on this reel. The scatter's is only played if the scatters can
    // still win. Returns false if no symbol has an animation to play.
    bool playSymbolLandingAnimationsOnReel(int reel, bool isBonusEligible);
    // For games that highlight a reel that stops later.
    virtual void playAnticipationAnimation(int /*reel*/) {}

    using Grid = std::vector<std::vector<Ref<SymbolImage>>>;  // reel by reel, from the top
    Grid symbolGrid() const;
    int lastReel() const { return int(_reels.size()) - 1; }

    rt::Signal<> sigClick;  // the player has touched the reels
    rt::Signal<> sigReelStarting;
    rt::Signal<> sigLoopReelAnimationsStarted;        // another reel rolls; not sent for the first
    rt::Signal<> sigAllLoopingReelAnimationsStarted;  // all reels roll
    rt::Signal<> sigReelReadyToStop;                  // all reels roll, and the result is there
    rt::Signal<int> sigReelStopping;                  // this reel shows its result and bounces
    rt::Signal<int> sigReelSpinComplete;
    rt::Signal<int> sigSymbolLandingAnimationsComplete;  // sent for each symbol, with its reel

protected:
    // Symbols that may have no picture. A game that has such symbols draws them itself, with its own kind of
    // SymbolImage.
    virtual std::vector<std::string> symbolIDExceptions() const { return {"ST1", "ST2"}; }
    virtual Ref<SymbolImage> getNewSymbolImage(const ReelLook& look, rt::Point corner);
    // For games whose reels roll in a different way.
    virtual Ref<Reel> makeReel(const ReelLook& look, int index, std::size_t longestStrip);
    // The symbols that the reels show before the first spin: reel by reel, each from the top. If empty, each reel
    // shows a random piece of its strip.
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
    std::vector<Reel::Symbols> _strips;  // symbol numbers, from the top

    rt::Ms _time{}, _stopAt{};  // both since the start of the spin; _stopAt: when the next reel may stop
    std::size_t _rolling = 0;   // number of reels that have started to roll in this spin
    std::size_t _stopping = 0;  // number of reels that have been told to stop
    std::vector<Reel::Symbols> _result;
    std::vector<int> _anticipationReels;
    rt::Ms _anticipationDelay;
    bool _isStopForced = false;
    rt::Id _frames = 0;
};

}  // namespace slots
