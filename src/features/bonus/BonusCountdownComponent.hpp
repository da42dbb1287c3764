#pragma once
#include "model/awards/BonusAllocation.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

// The timed bonus as players see it, in the lobby's toolbar, in the store and wherever a hint lifts it: how long until
// the next one, or a button that collects it. Its coins stand out at the left.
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
    rt::Point globalAnimationPosition() const;  // of the collect button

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
    rt::Ref<rt::Container> _waiting, _ready;  // its two faces
    rt::Ref<rt::Text> _next, _time, _label, _coins, _title, _readyCoins;
    rt::Ref<CompatibleButton> _collect;
    rt::Ref<BonusCounterModel> _counter;
};

// Keeps a counter up to date and asks for the bonus when it is tapped. Its name says whose it is.
class BonusViewMediator final : public rt::Mediator {
public:
    static constexpr const char *NAME = "BonusViewMediator",  // of the store's, which collects
        *HINT = "BonusHintMediator";                          // and so does a hint's

    explicit BonusViewMediator(rt::Ref<BonusCountdownComponent> view, std::string name = NAME);
    void onRegister() override;

private:
    void update();
    std::string tierLabel() const;
    void awarded(double coins);

    const rt::Ref<BonusCountdownComponent> _view;
};

}  // namespace kelo
