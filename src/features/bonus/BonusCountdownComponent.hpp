#pragma once
#include "model/awards/BonusAllocation.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

// Shows the timed bonus: how long the player has to wait for the next one, or a button that collects it. It stands in
// the lobby's toolbar, in the store and in a hint. The picture of coins sticks out beyond its left edge.
//
//     auto counter = add(make<BonusCountdownComponent>(_assets));
//     core().add(make<BonusViewMediator>(counter));
class BonusCountdownComponent final : public BaseComponent, public Skinned {
public:
    using BaseComponent::BaseComponent;
    void init() override;
    rt::Rect localBounds() const override { return {0, 0, double(width), _height}; }

    void setBonusCounterModel(const rt::Ref<BonusCounterModel>& counter);
    void setAllocation(double coins, std::string_view title, std::string_view label);
    rt::Point globalAnimationPosition() const;  // where the coins start to fly: at the collect button

    rt::Signal<> sigCounterClicked;

    int width = 0;
    int coinsX = 0, textX = 0, dividerX = 0;
    FontStyle labelFont, timeFont, amountFont;
    FontStyle readyLabelFont, readyAmountFont;
    ButtonStyle collectButtonStyle;

private:
    void addTexts(Container& face, double left, double right, const FontStyle& labelFont,
                  const FontStyle& valueFont, rt::Ref<rt::Text>& label, rt::Ref<rt::Text>& value);
    void show();

    double _height = 0;
    rt::Ref<rt::Container> _waiting, _ready;  // only one of these is visible
    rt::Ref<rt::Text> _next, _time, _label, _coins, _title, _readyCoins;
    rt::Ref<CompatibleButton> _collect;
    rt::Ref<BonusCounterModel> _counter;
};

// Keeps a counter up to date and asks for the bonus when the player taps it. The mediator's name tells which counter
// that was. Only these two collect the bonus; any other opens the store.
class BonusViewMediator final : public rt::Mediator {
public:
    static constexpr const char *NAME = "BonusViewMediator",  // the counter in the store
        *HINT = "BonusHintMediator";                          // the counter in a hint

    explicit BonusViewMediator(rt::Ref<BonusCountdownComponent> view, std::string name = NAME);
    void onRegister() override;

private:
    void update();
    std::string tierLabel() const;
    void awarded(double coins);

    const rt::Ref<BonusCountdownComponent> _view;
};

}  // namespace kelo
