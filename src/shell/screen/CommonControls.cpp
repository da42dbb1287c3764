#include "shell/screen/CommonControls.hpp"

#include "common/logger/Log.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

using namespace rt;

SKINNABLE(ToggleSwitchComponent, Skinned,
          "com.kelo.mobile.slots.nox.view.component.toggles::ToggleSwitchComponent", middFont, knobOffset);

ToggleSwitchComponent::ToggleSwitchComponent(const CompatibleAssetsManager& assets, Look look, bool isOn)
    : ToggleButtonComponent(assets, look.offTexture, look.onTexture, isOn), _look(std::move(look)) {
    if (!_look.knobTexture.empty()) _knob = add(getImage(_look.knobTexture));
}

void ToggleSwitchComponent::init() {
    ToggleButtonComponent::init();
    applyComponentSkin(*this);
    _button->feedback.moveWhenDown = 0;  // knob and text wouldn't move with it
    if (!_look.offText.empty() && !_look.onText.empty()) {
        const double width = _button->width(), height = _button->height();
        FontStyle style = middFont;
        style.size = _look.textSize ? _look.textSize : 0.6 * height;
        style.align = Align::center;
        _text = add(make<Text>(Size{width, height}, style));
        _text->setTouchable(false);
    }
    if (_knob) _knob->setTouchable(false);
    changed();
}

void ToggleSwitchComponent::changed() {
    constexpr double KNOB_MARGIN = 2;
    constexpr Ms SLIDE = 150_ms;
    if (_text) _text->setText(on() ? _look.onText : _look.offText);
    if (!_knob) return;
    const double end = _button->width() - _knob->width() - KNOB_MARGIN + knobOffset.x,
                 place = on() ? end : KNOB_MARGIN;
    if (onStage())
        tween(*_knob, SLIDE).to(Prop::x, place);
    else
        _knob->setX(place);
    centreY(*_knob, {0, knobOffset.y, 0, _button->height()});
}

SKINNABLE(CommonButtons, Skinned, "com.kelo.mobile.slots.nox.view.button::CommonButtons", defaultLarge,
          defaultSmall, coinsLarge, coinsSmall, coinsTiny);

CommonButtons::CommonButtons() {
    applyComponentSkin(*this);
}

const ButtonStyle& CommonButtons::getButtonStyleById(std::string_view id) const {
    constexpr std::pair<std::string_view, ButtonStyle CommonButtons::*> STYLES[] = {
        {"defaultLarge", &CommonButtons::defaultLarge}, {"defaultSmall", &CommonButtons::defaultSmall},
        {"coinsLarge", &CommonButtons::coinsLarge},     {"coinsSmall", &CommonButtons::coinsSmall},
        {"coinsTiny", &CommonButtons::coinsTiny},
    };
    for (const auto& [name, style] : STYLES)
        if (name == id) return this->*style;
    logger<CommonButtons>().warning("Invalid button style requested: " + std::string(id));
    return defaultLarge;
}

SKINNABLE(CoinToBalanceSkin, Skinned, "com.kelo.mobile.slots.nox.view.animation::CoinToBalanceAnimation",
          valueFont);

CoinToBalanceSkin::CoinToBalanceSkin() {
    applyComponentSkin(*this);
}

}  // namespace kelo
