#pragma once
#include "slots/engine/skin/Component.hpp"

namespace canyonrush {

using rt::Ref;

struct TextWinSkin : slots::AbstractSlotComponentSkin {
    rt::Texture TextureLogoImage, TextureFontFiveOfAKind, TextureFontBigWin, TextureFontFreeSpins,
        TextureFontRetrigger, TextureFontWildMatch, TextureFontBonus, TextureFontScatter;

    TextWinSkin() {
        name({{"TextureLogoImage", &TextureLogoImage},
              {"TextureFontFiveOfAKind", &TextureFontFiveOfAKind},
              {"TextureFontBigWin", &TextureFontBigWin},
              {"TextureFontFreeSpins", &TextureFontFreeSpins},
              {"TextureFontRetrigger", &TextureFontRetrigger},
              {"TextureFontWildMatch", &TextureFontWildMatch},
              {"TextureFontBonus", &TextureFontBonus},
              {"TextureFontScatter", &TextureFontScatter}});
    }
};

// Shows the logo above the reels, or words for what has just happened, such as "big win". The old picture slides up
// before the next one comes down.
class TextWin : public slots::AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ITextWin";
    enum class State { Logo, FiveOfAKind, BigWin, FreeSpins, Retrigger, WildMatch, Bonus, Scatter };

    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;

    void showText(State state);
    State state() const { return _state; }

private:
    std::vector<Ref<rt::Image>> _words;  // by state
    State _state = State::Logo;
};

}  // namespace canyonrush
