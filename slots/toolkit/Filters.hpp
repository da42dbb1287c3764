#pragma once
#include "runtime/display/Effect.hpp"

namespace slots {

using rt::Ref;

// Effects for the nodes of games. The games in this repository don't use any.

// Matrices for an rt::ColourEffect. The change is from -1 to 1; 0 changes nothing.
rt::ColourMatrix brightness(double change);
rt::ColourMatrix hue(double change);  // 1: half a turn of the colour wheel
rt::ColourMatrix saturation(double change);

// Draws the node's shape beneath it, in one colour and with soft edges. Without an offset the shadow looks like a
// glow.
class SoftShadowEffect : public rt::Effect {
public:
    SoftShadowEffect(rt::Point offset, std::uint32_t rgb, double alpha = 0.5, double blur = 1);
    void draw(rt::Renderer& renderer, rt::Node& node, const rt::Matrix& matrix, double alpha) override;

private:
    const rt::Point _offset;
    const std::uint32_t _rgb;
    const double _alpha;
    const Ref<rt::BlurEffect> _blur;
};

}  // namespace slots
