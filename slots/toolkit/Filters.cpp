#include "slots/toolkit/Filters.hpp"

#include <numbers>

#include "runtime/display/Renderer.hpp"

namespace slots {

namespace {

// Each colour's part of the brightness that the eye sees.
constexpr double RED = 0.213, GREEN = 0.715, BLUE = 0.072;

double limited(double change) {
    return std::clamp(change, -1., 1.);
}

}  // namespace

rt::ColourMatrix brightness(double change) {
    const double b = limited(change);
    return {{{1, 0, 0, 0, b}, {0, 1, 0, 0, b}, {0, 0, 1, 0, b}, {0, 0, 0, 1}}};
}

rt::ColourMatrix hue(double change) {
    const double angle = limited(change) * std::numbers::pi, c = std::cos(angle), s = std::sin(angle);
    return {{{RED + c * (1 - RED) - s * RED, GREEN - c * GREEN - s * GREEN, BLUE - c * BLUE + s * (1 - BLUE)},
             {RED - c * RED + s * 0.143, GREEN + c * (1 - GREEN) + s * 0.14, BLUE - c * BLUE - s * 0.283},
             {RED - c * RED - s * (1 - RED), GREEN - c * GREEN + s * GREEN, BLUE + c * (1 - BLUE) + s * BLUE},
             {0, 0, 0, 1}}};
}

rt::ColourMatrix saturation(double change) {
    const double kept = 1 + limited(change), grey = 1 - kept;
    return {{{grey * RED + kept, grey * GREEN, grey * BLUE},
             {grey * RED, grey * GREEN + kept, grey * BLUE},
             {grey * RED, grey * GREEN, grey * BLUE + kept},
             {0, 0, 0, 1}}};
}

SoftShadowEffect::SoftShadowEffect(rt::Point offset, std::uint32_t rgb, double alpha, double blur)
    : _offset(offset), _rgb(rgb), _alpha(alpha), _blur(rt::make<rt::BlurEffect>(blur, blur)) {}

// The shader takes a matrix column by column. This one keeps only the alpha of the node; its last column is the
// shadow's colour.
void SoftShadowEffect::draw(rt::Renderer& renderer, rt::Node& node, const rt::Matrix& matrix, double alpha) {
    const rt::Look outer = renderer.look();
    rt::Look shadow{outer.blend, rt::Look::Shader::colours, {}};
    shadow.values[15] = float(_alpha);
    for (int part = 0; part < 3; ++part)
        shadow.values[16 + part] = float(_rgb >> (16 - 8 * part) & 0xFF) / 255;
    renderer.setLook(shadow);
    _blur->draw(renderer, node, matrix * rt::Matrix{.tx = _offset.x, .ty = _offset.y}, alpha);
    renderer.setLook(outer);
    drawPlain(renderer, node, matrix, alpha);
}

}  // namespace slots
