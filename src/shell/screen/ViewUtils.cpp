#include "shell/screen/ViewUtils.hpp"

#include "common/contracts/Device.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Text.hpp"
#include "runtime/display/RenderTexture.hpp"
#include "runtime/display/Stage.hpp"

namespace kelo {

using namespace rt;

Rect GpuUtils::getStageBounds(const Node& node) {
    if (!node.onStage())
        fail(0, "Cannot calculate the stageBounds for an object that is not on the display list");
    auto [width, height] = stage().size();
    return node.matrixToStage().inverted().boundsOf({0, 0, width, height});
}

// The still covers whole pixels, so that it lies exactly over the view.
Ref<Image> stillOf(Container& view, const Rect& area) {
    const Matrix toStage = view.matrixToStage();
    const Rect seen = toStage.boundsOf(area);
    const Point corner{std::floor(seen.x), std::floor(seen.y)};
    auto picture = make<RenderTexture>(Size{seen.right() - corner.x, seen.bottom() - corner.y});
    picture->draw(view, {.matrix = Matrix{.tx = -corner.x, .ty = -corner.y} * toStage});
    auto still = make<Image>(picture->texture());
    still->setPosition(view.fromStage(corner));
    still->setScale(1 / toStage.a);
    return still;
}

// The still begins to fade only after the changed view has been drawn once, since that first frame may be slow.
void fadeOver(Container& view, const Rect& area, Ms duration) {
    if (!view.onStage()) return;
    auto still = view.add(stillOf(view, area));
    still->setTouchable(false);
    loop().nextFrame(still.get(), [still = still.get(), duration] {
        fade(*still, 0, duration).ease(ease::linear).sigDone.add(still, &Image::close);
    });
}

BackgroundGlass::BackgroundGlass(const Rect& area, std::uint32_t colour, double alpha)
    : Image(Size{area.width, area.height}, colour) {
    setAlpha(alpha);
    setPosition({area.x, area.y});
}

std::string CountdownTimeFormatter::format(Ms left, bool includeDays) const {
    auto [days, hours, minutes, seconds] = DateUtils::millisecondsToDHMS(left);
    auto twoDigits = [](int number) { return StringUtils::padLeft(std::to_string(number), 2, "0"); };
    return std::to_string(hours + (includeDays ? 24 * days : 0)) + _separator + twoDigits(minutes) +
           _separator + twoDigits(seconds);
}

// Goes beyond the end by 2 %, so that the largest overlay still fits on a phone.
static double overshoot(double part) {
    constexpr double SWING = 0.75;
    const double left = part - 1;
    return left * left * ((SWING + 1) * left + SWING) + 1;
}

static Tween& grow(Node& view) {
    view.setScale(0);
    return tween(view, 0.35_s).to(Prop::scale, 1).ease(overshoot);
}

static Tween& shrink(Node& view) {
    return tween(view, 0.35_s).to(Prop::scale, 0).ease(ease::cubicIn);
}

static Tween& slideIn(Node& view) {
    return tween(view, 0.25_s).to(Prop::y, 0);
}

static Tween& slideOut(Node& view) {
    return tween(view, 0.25_s).to(Prop::y, -view.height()).ease(ease::quadIn);
}

const OverlayTransitions DefaultGpuOverlayTransitions{grow, shrink},
    GpuSlideFromTopOverlayTransition{slideIn, slideOut};

}  // namespace kelo
