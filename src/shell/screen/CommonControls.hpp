#pragma once
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/Toggles.hpp"

namespace kelo {

// A toggle as a switch: a knob at the active end, and a text for each state.
class ToggleSwitchComponent final : public ToggleButtonComponent, public Skinned {
public:
    struct Look {
        std::string offTexture, onTexture, knobTexture = {};
        std::string offText = {}, onText = {};
        double textSize = 0;  // 0: derived from the height
    };
    ToggleSwitchComponent(const CompatibleAssetsManager& assets, Look look, bool isOn = false);
    void init() override;

    FontStyle middFont;
    rt::Point knobOffset;

private:
    void changed() override;

    const Look _look;
    rt::Ref<rt::Image> _knob;
    rt::Ref<rt::Text> _text;
};

// The styles of the brand's most common buttons.
struct CommonButtons final : Skinned {
    CommonButtons();

    // By the name of a field below. An unknown name gives defaultLarge.
    const ButtonStyle& getButtonStyleById(std::string_view id) const;

    ButtonStyle defaultLarge, defaultSmall, coinsLarge, coinsSmall, coinsTiny;
};

// The font for a CoinToBalanceAnimation.
struct CoinToBalanceSkin final : Skinned {
    CoinToBalanceSkin();

    FontStyle valueFont;
};

}  // namespace kelo
