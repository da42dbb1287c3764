#include "slots/engine/reels/OtherReels.hpp"

#include "runtime/display/Effect.hpp"

namespace slots {

static double leftOf(const ReelLook& look, int index) {
    return index * (look.skin.columnWidth + look.skin.columnGap);
}

// ---- The canvas

rt::Size CanvasReel::sizeOf(const ReelLook& look) {
    return {look.skin.columnWidth + look.skin.columnGap, look.rows * look.pitch() + look.skin.symbolGap};
}

CanvasReel::CanvasReel(const ReelLook& look, int index, std::size_t longestStrip, const Ref<Canvas>& canvas)
    : Reel(look, index, longestStrip), _canvas(add(canvas)), _stamp(rt::make<rt::Image>(look.rolling[0])) {
    _canvas->setX(leftOf(look, index));
    _canvas->setVisible(false);
    if (look.skin.reelAnimationBlurX != 0 || look.skin.reelAnimationBlurY != 0)
        _canvas->setEffect(
            rt::make<rt::BlurEffect>(look.skin.reelAnimationBlurX, look.skin.reelAnimationBlurY));
}

void CanvasReel::beginRolling() {
    hideSymbols();
    _canvas->setVisible(true);
}

void CanvasReel::drawRolling(bool) {
    _canvas->drawBundled([this] { drawSymbols(); });
}

// Draws the rows from the lowest one to the one above the visible area.
void CanvasReel::drawSymbols() {
    const ReelLook& all = look();
    for (int row = 0; row <= all.rows; ++row) {
        const int symbol = symbolAt(row);
        const rt::Texture& texture = all.rolling[std::size_t(symbol)];
        const rt::Point middle = all.middleOf(symbol, texture);
        _stamp->setTexture(texture);
        const double x = middle.x - texture.width() / 2 * all.scale,
                     y = offset() + (all.rows - 1 - row) * all.pitch() + middle.y -
                         texture.height() / 2 * all.scale;
        _canvas->drawTarget(*_stamp, rt::Matrix{.a = all.scale, .d = all.scale, .tx = x, .ty = y});
    }
}

// ---- The clip

MovieReel::MovieReel(const ReelLook& look, int index, std::size_t longestStrip, const Ref<rt::Clip>& clip)
    : Reel(look, index, longestStrip), _clip(add(clip)) {
    _clip->setX(leftOf(look, index));
    _clip->setLoop(true);
    _clip->setVisible(false);
}

void MovieReel::beginRolling() {
    hideSymbols();
    _clip->setVisible(true);
    _clip->play();
}

void MovieReel::endRolling() {
    _clip->stop();
    _clip->setVisible(false);
}

}  // namespace slots
