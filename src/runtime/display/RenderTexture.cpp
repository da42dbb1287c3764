/*
 * Lets code draw into a texture through the stage's renderer. Drawing, clearing and composing each
 * open a Pass, which redirects the renderer to the picture and, when it is destroyed, has the
 * result painted. restore() makes an empty picture again and replays the composition, if there is
 * one.
 */
#include "runtime/display/RenderTexture.hpp"

#include "runtime/display/Node.hpp"
#include "runtime/display/Stage.hpp"

namespace rt {

// As long as a Pass exists, everything is drawn into the picture. A second Pass inside the first has no effect.
class RenderTexture::Pass {
public:
    explicit Pass(RenderTexture& picture) : _picture(picture), _isOuter(!picture._isOpen) {
        if (!_isOuter) return;
        Size points{picture.width() / picture._scale, picture.height() / picture._scale};
        // The area is in points: 200 pixels at scale 2 show 100 points. _isOpen is set afterwards,
        // because pushTarget() may first have the picture restored, and the passes of restore()
        // must count as outer ones.
        renderer.pushTarget(picture, {0, 0, points.width, points.height});
        picture._isOpen = true;
        if (picture._keeps == Keeps::lastPass) renderer.clear();
    }
    ~Pass() {
        if (!_isOuter) return;
        _picture._isOpen = false;
        renderer.popTarget(_picture);
    }
    Pass(const Pass&) = delete;

    Renderer& renderer = stage().renderer();

private:
    RenderTexture& _picture;
    const bool _isOuter;
};

RenderTexture::RenderTexture(Size points, double scale, Keeps keeps)
    : TextureData(int(std::ceil(points.width * scale)), int(std::ceil(points.height * scale)),
                  [this](TextureData&) { restore(); }),
      _scale(scale),
      _keeps(keeps) {}

void RenderTexture::restore() {
    // The new picture has to exist before the passes below can draw into it.
    upload({width(), height()});
    clear();
    if (_composition) pass(_composition);
}

void RenderTexture::draw(Node& node, const Stamp& stamp) {
    const double alpha = stamp.alpha * node.alpha();
    // Returns before a Pass is opened, so an invisible node doesn't clear a picture that keeps its
    // last pass.
    if (!node.visible() || alpha <= 0) return;
    Pass pass(*this);
    // Inside an outer pass, its block may have set a look, which has to be there again afterwards.
    const Look outer = pass.renderer.look();
    pass.renderer.setLook({.blend = stamp.blend});
    node.drawWithLook(pass.renderer, stamp.matrix ? *stamp.matrix : node.matrix(), alpha);
    pass.renderer.setLook(outer);
}

void RenderTexture::draw(const Texture& texture, Point position, double alpha) {
    if (!texture) return;
    Pass pass(*this);
    pass.renderer.draw(*texture.data(), {.tx = position.x, .ty = position.y}, texture.area(),
                       texture.coordinates(), evenColours(0xFFFFFF, alpha));
}

void RenderTexture::clear() {
    Pass pass(*this);
    pass.renderer.clear();
}

void RenderTexture::pass(const std::function<void()>& block) {
    Pass pass(*this);
    block();
}

void RenderTexture::compose(std::function<void()> block) {
    // The block is kept for restore(), so whatever it refers to must live as long as this picture
    // or until the next compose().
    _composition = std::move(block);
    pass(_composition);
}

}  // namespace rt
