#pragma once
#include "model/player/LevelProgress.hpp"
#include "runtime/display/Ease.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/RewardAnimations.hpp"

namespace kelo {

// A panel with the player's total XP.
class TotalXPComponent final : public BaseComponent, public Skinned {
public:
    using BaseComponent::BaseComponent;
    void init() override;
    void setWidth(double width) override;
    void updateXP(std::string_view text) { _text->setText(text); }

    FontStyle font;

private:
    rt::Ref<TiledComponent> _panel;
    rt::Ref<rt::Text> _text;
};

// A bar that fills up to the next level, and the level's number on a badge. The bar glows and sparkles when XP is
// added; a tap shows the total XP for a few seconds.
class ExtendedLevelProgressView final : public BaseComponent, public Skinned {
public:
    ExtendedLevelProgressView(const CompatibleAssetsManager& assets, int width)
        : BaseComponent(assets), _width(width) {}
    void init() override;
    void layOut(double width, double textScale);  // may be called again
    rt::Rect localBounds() const override;        // the bar and its badge, without the sparkles around them

    void update(const PlayerLevelProgressModel& progress, bool animate = true);
    void stopAnimation();
    rt::Point starPosition() const;  // on the stage

    int extraPadding = 0, progressBarFillOffsetX = 0, levelLabelOffsetX = 0, tfOffsetY = 0, glowOffset = 0;
    FontStyle levelFont;
    rt::Point starOffset;

private:
    void addBar();
    void addBadge();
    void fillTo(double ratio);
    rt::Ease swing(double ratio, rt::Ease ease) const;
    void moveTo(double ratio);
    void starBurst(double ratio);
    double placeOfSparkles(double ratio) const;
    void toggleTotalXp();
    void hideTotalXp();

    double _width;
    rt::Ref<TiledComponent> _background, _fill, _glow;
    rt::Ref<rt::Container> _inside, _badge;  // the fill with its lights; the level's badge beside the bar
    rt::Size _bar;                           // the fill's size when the bar is full
    rt::Ref<rt::Image> _shine, _star;
    rt::Ref<SparkleField> _sparkles;
    rt::Ref<rt::Text> _level;
    rt::Ref<TotalXPComponent> _totalXp;
    rt::Id _closing = 0;  // the timer that hides the total XP
    double _ratio = 0, _lastXp = 0, _roomOfLevel = 0;
};

class LevelProgressViewMediator final : public rt::Mediator {
public:
    explicit LevelProgressViewMediator(rt::Ref<ExtendedLevelProgressView> view);

private:
    void update(const PlayerLevelProgressModel& progress);
    void stopAnimation() { _view->stopAnimation(); }

    const rt::Ref<ExtendedLevelProgressView> _view;
    bool _isShown = false;
};

}  // namespace kelo
