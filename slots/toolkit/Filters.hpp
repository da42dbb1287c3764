#pragma once
#include "runtime/display/Effect.hpp"

namespace slots {

using rt::Ref;

// For the nodes of games that want them; none of those that are here does.

// For an rt::ColourEffect. From -1 to 1; 0 changes nothing.
rt::ColourMatrix brightness(double change);
rt::ColourMatrix hue(double change);  // 1: half way round the wheel
rt::ColourMatrix saturation(double change);

// The node's shape beneath it, in one colour and with soft edges. Without an offset the node glows.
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
