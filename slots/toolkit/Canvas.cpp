#include "slots/toolkit/Canvas.hpp"

namespace slots {

using rt::RenderTexture;

Canvas::Canvas(rt::Size size, bool isPersistent)
    : Image(rt::Texture()),
      _picture(rt::make<RenderTexture>(
          size, 1, isPersistent ? RenderTexture::Keeps::everything : RenderTexture::Keeps::lastPass)) {
    setTexture(_picture->texture());
}

void Canvas::drawTarget(rt::Node& target, std::optional<rt::Matrix> matrix, bool erase, double alpha) {
    _picture->draw(target, {alpha, erase ? rt::Blend::erase : target.blend(), matrix});
}

void Canvas::drawBundled(std::function<void()> block) {
    _picture->pass(block);
}

void Canvas::drawTile(rt::Node& target, int across, int down, double alpha) {
    drawBundled([this, held = Ref<rt::Node>(&target), across, down, alpha] {
        rt::Node& target = *held;
        rt::Matrix place{.a = target.scaleX(), .d = target.scaleY()};
        for (int column = 0; column < across; ++column)
            for (int row = 0; row < down; ++row) {
                place.tx = target.width() * column;
                place.ty = target.height() * row;
                drawTarget(target, place, false, alpha);
            }
    });
}

}  // namespace slots
