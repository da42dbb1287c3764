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
    void requestUserStopReels();  // as soon as possible
    void resetReelAnimations();   // at once, without a word
    void updateAnticipationTimes(double seconds) { _anticipationDelay = seconds; }

    using Grid = std::vector<std::vector<Ref<SymbolImage>>>;  // reel by reel, from the top
    Grid symbolGrid() const;
    int lastReel() const { return int(_reels.size()) - 1; }

    rt::Signal<> sigClick;                            // on the reels
    rt::Signal<> sigLoopReelAnimationsStarted;        // another reel rolls, but the first
    rt::Signal<> sigAllLoopingReelAnimationsStarted;  // now they all do
    rt::Signal<int> sigReelStopping;                  // it has hit the bottom, and bounces
    rt::Signal<int> sigReelSpinComplete;

private:
    enum class Phase { resting, waiting, starting, rolling, landing };
    struct Motion {
        Ref<Reel> reel;
        Phase phase = Phase::resting;
        double since = 0;  // the time at which the phase began
        double from = 0;   // the offset at that time
    };

    const SymbolsLayerSkin& skin() const { return componentSkin<SymbolsLayerSkin>(); }
    int numberOf(const std::string& symbol) const;
    Reel::Symbols randomColumn(std::size_t reel) const;
    Reel::Symbols columnOf(std::size_t reel, const Reel::Symbols& symbols) const;
    void readResult(const SpinResponseVO& result);
    double minimumTime() const;

    void advance(double seconds);
    void advance(std::size_t index, double seconds);
    void startRolling(std::size_t index);
    void stopReels();
    bool isStoppedBefore(std::size_t index) const;
    void end();

    std::vector<Motion> _reels;
    std::vector<Reel::Symbols> _strips;  // of small numbers, from the top
    int _rows = 0, _hidden = 0;

    double _time = 0, _stopAt = 0;  // since the spin began
    std::size_t _rolling = 0;       // reels that do, or did in this spin
    std::size_t _stopping = 0;      // those that know their result
    std::vector<Reel::Symbols> _result;
    std::vector<int> _anticipationReels;
    double _anticipationDelay;
    bool _isStopForced = false;
    rt::Id _frames = 0;
};

}  // namespace slots
