#pragma once
#include "shell/widgets/BaseComponent.hpp"

// Animations for when the player gets something. All points are stage coordinates. An animation must be on the stage
// when it starts, and its owner removes it when it is complete.

namespace kelo {

// Coins fly to the balance, one after the other, while their amount rises from where they began.
class CoinToBalanceAnimation final : public BaseComponent {
public:
    CoinToBalanceAnimation(const CompatibleAssetsManager& assets, const rt::TextStyle& valueFont)
        : BaseComponent(assets), _valueFont(valueFont) {}
    // The amount is in hundredths of a coin. Its text appears at once, the coins start after `wait`.
    void start(rt::Point from, rt::Point to, int count, double amount, rt::Ms wait = {});

    rt::Signal<> sigLanded,  // dispatched for each coin
        sigComplete;         // all coins have landed

private:
    void showValue(rt::Point from, double amount);

    const rt::TextStyle _valueFont;
    int _flying = 0;
};

struct CollectedIcons {
    std::string iconId;  // the prefix of its texture ids
    rt::Point from, to;
    bool isPlusEnabled = false;
    double scale = 1;
    int count = 1;
    rt::Ms interval = 500_ms;
};

// Icons burst out around a point, then fly one after the other to another one, where stars spray.
class CollectionAnimation final : public BaseComponent {
public:
    static constexpr rt::Ms BURST = 1_s;  // how long until the first icon leaves
    using BaseComponent::BaseComponent;
    void doAnimation(const CollectedIcons& icons);

    rt::Signal<> sigComplete;  // the last star has gone

private:
    void shine(const char* sparkleId, rt::Point at);
    void spray(const char* sparkleId, rt::Point at);
};

// Sparkles at random places in the upper half of an area, or at given points. They blink once, or go on.
class SparkleField final : public BaseComponent {
public:
    SparkleField(const CompatibleAssetsManager& assets, rt::Size area) : BaseComponent(assets), _area(area) {}
    void init() override { setTouchable(false); }
    rt::Rect localBounds() const override { return {0, 0, _area.width, _area.height}; }

    void startAnimation();
    void addFadeAnimation(const std::vector<rt::Point>& points = {}, bool hasRandomScale = false);
    void removeFadeAnimation();  // nothing in the app calls it yet: the sparkles go with their view

    int amount = 10;
    double maxAlpha = 1;

private:
    rt::Ref<rt::Image> sparkle(double scale) const;
    rt::Point randomPoint() const;

    const rt::Size _area;
    rt::Ref<rt::Container> _fading;
};

}  // namespace kelo
