/*
 * Draws a node through a changed renderer state. Colour and shadow effects set a look with a
 * matrix, draw the node and put the outer look back, so that what is drawn next isn't affected.
 * The blur draws the node into a layer first and then passes this through two blur looks, one for
 * each axis of the node.
 */
#include "runtime/display/Effect.hpp"

#include "runtime/display/Renderer.hpp"

namespace rt {

namespace {

constexpr int MOST_BLUR_STEPS = 32;  // to each side

// The shader needs the matrix column by column. Inside another colour effect, both matrices are multiplied, and the
// inner one is applied first.
Look colourLook(const Look& outer, const ColourMatrix& inner) {
    if (outer.shader != Look::Shader::colours) {
        Look look{outer.blend, Look::Shader::colours, {}};
        for (int row = 0; row < 4; ++row)
            for (int column = 0; column < 5; ++column)
                look.values[column * 4 + row] = float(inner[row][column]);
        return look;
    }
    Look look = outer;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 5; ++column) {
            // The inner constants go through the outer factors too. With outer factor 0.5 and
            // constant 0.1, inner factor 0.8 and constant 0.2, the result is factor 0.4 and
            // constant 0.5 * 0.2 + 0.1 = 0.2.
            double sum = column == 4 ? outer.values[16 + row] : 0;
            for (int part = 0; part < 4; ++part) sum += outer.values[part * 4 + row] * inner[part][column];
            look.values[column * 4 + row] = float(sum);
        }
    return look;
}

Look blurLook(double x, double y) {
    double length = std::hypot(x, y);
    // Steps are at most a pixel long up to the limit; a length of 48 gives 32 steps of 1.5. The
    // minimum of 1 avoids a division by zero.
    double steps = std::clamp(std::ceil(length), 1., double(MOST_BLUR_STEPS));
    return {Blend::normal,
            Look::Shader::blur,
            {float(x / steps), float(y / steps), length > 0 ? float(steps) : 0}};
}

}  // namespace

ColourMatrix greyscale(double alpha) {
    constexpr std::array<double, 5> GREY{0.309, 0.609, 0.082};
    return {GREY, GREY, GREY, {0, 0, 0, alpha}};
}

void ColourEffect::draw(Renderer& renderer, Node& node, const Matrix& matrix, double alpha) {
    const Look outer = renderer.look();
    renderer.setLook(colourLook(outer, _matrix));
    drawPlain(renderer, node, matrix, alpha);
    renderer.setLook(outer);
}

void BlurEffect::draw(Renderer& renderer, Node& node, const Matrix& matrix, double alpha) {
    const double acrossX = matrix.a * _x, acrossY = matrix.b * _x, downX = matrix.c * _y,
                 downY = matrix.d * _y;
    const double x = std::abs(acrossX) + std::abs(downX), y = std::abs(acrossY) + std::abs(downY);
    auto widened = [&](const Rect& r) { return Rect{r.x - x, r.y - y, r.width + 2 * x, r.height + 2 * y}; };
    // The visible part is widened as well, because something just outside it can be smeared into
    // it.
    Rect area = widened(matrix.boundsOf(node.localBounds())).intersected(widened(renderer.visible()));
    if (area.empty()) return;

    renderer.pushLayer(area, _resolution);
    drawPlain(renderer, node, matrix, alpha);
    // Each pass takes the result of the one before as its source and draws it into a new layer.
    for (Look look : {blurLook(acrossX * _resolution, acrossY * _resolution),
                      blurLook(downX * _resolution, downY * _resolution)}) {
        Renderer::Layer sharp = renderer.popLayer();
        renderer.pushLayer(area, _resolution);
        renderer.setLook(look);
        renderer.draw(sharp);
    }
    renderer.draw(renderer.popLayer());
}

ShadowEffect::ShadowEffect(Point offset, std::uint32_t rgb, double alpha)
    : _offset(offset),
      _matrix{{{0, 0, 0, 0, (rgb >> 16 & 0xFF) / 255.},
               {0, 0, 0, 0, (rgb >> 8 & 0xFF) / 255.},
               {0, 0, 0, 0, (rgb & 0xFF) / 255.},
               {0, 0, 0, alpha}}} {}

void ShadowEffect::draw(Renderer& renderer, Node& node, const Matrix& matrix, double alpha) {
    const Look outer = renderer.look();
    // The colour rows hold only constants, so the node becomes a silhouette. It is drawn first to
    // lie below the node.
    renderer.setLook(colourLook(outer, _matrix));
    drawPlain(renderer, node, matrix * Matrix{.tx = _offset.x, .ty = _offset.y}, alpha);
    renderer.setLook(outer);
    drawPlain(renderer, node, matrix, alpha);
}

}  // namespace rt
