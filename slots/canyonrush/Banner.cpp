#include "slots/canyonrush/Banner.hpp"

namespace canyonrush {

using namespace slots;

constexpr double PARKED = -100;

void TextWin::init() {
    AbstractSlotComponent::init();
    for (const auto& word : componentSkin<TextWinSkin>().properties()) {
        auto image = add(getImage(*std::get<rt::Texture*>(word.place)));
        image->setPosition({-std::floor(image->width() / 2), _words.empty() ? 0 : PARKED});
        _words.push_back(image);
    }
}

void TextWin::showText(State state) {
    if (state == _state) return;
    auto slide = [this](State word, double y) {
        auto tween = getTween(*_words[std::size_t(word)], 1_s);
        tween->to(rt::Prop::y, y);
        tween->play();
    };
    slide(_state, PARKED);
    slide(state, 0);
    _state = state;
}

}  // namespace canyonrush
