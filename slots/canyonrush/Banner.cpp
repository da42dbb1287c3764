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

// The new word comes when the old one has left, because overlapping words could not be read.
void TextWin::showText(State state) {
    constexpr rt::Ms LEAVING = 400_ms, COMING = 600_ms;
    if (state == _state) return;
    auto slide = [this](State word, double y, rt::Ms duration, rt::Ms delay) {
        rt::Image& image = *_words[std::size_t(word)];
        rt::Tween::endAll(image);
        auto tween = getTween(image, duration);
        tween->to(rt::Prop::y, y).delay(delay);
        tween->play();
    };
    slide(_state, PARKED, LEAVING, {});
    slide(state, 0, COMING, LEAVING);
    _state = state;
}

}  // namespace canyonrush
