#pragma once
#include "model/player/LevelProgress.hpp"
#include "runtime/display/Ease.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/RewardAnimations.hpp"

namespace kelo {

// All the XP that the player has, on a panel of its own.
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

// A bar that fills up to the next level, and the level's number on a badge. New XP glows and sparkles; a tap shows the
// XP for a while.
class ExtendedLevelProgressView final : public BaseComponent, public Skinned {
public:
    ExtendedLevelProgressView(const CompatibleAssetsManager& assets, int width)
        : BaseComponent(assets), _width(width) {}
    void init() override;
    void layOut(double width, double textScale);  // anew
    rt::Rect localBounds() const override;        // of the bar and its badge, whatever flies around them

    void update(const PlayerLevelProgressModel& progress, bool animate = true);
    void stopAnimation();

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
    rt::Ref<rt::Container> _inside, _badge;  // of the bar what shines, and what is beside it
    rt::Size _bar;                           // of the fill
    rt::Ref<rt::Image> _shine;
    rt::Ref<SparkleField> _sparkles;
    rt::Ref<rt::Text> _level;
    rt::Ref<TotalXPComponent> _totalXp;
    rt::Id _closing = 0;  // of the total XP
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
