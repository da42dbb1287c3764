#pragma once
#include <string>

#include "runtime/display/Image.hpp"
#include "runtime/display/Tween.hpp"

// What views of many features share.

namespace kelo {

namespace GpuUtils {
// The whole stage in the node's own coordinates. Throws when the node is not on the stage.
rt::Rect getStageBounds(const rt::Node& node);
}  // namespace GpuUtils

// A picture of how an area of the view looks now. It is placed to lie over that area once it is added to the view.
rt::Ref<rt::Image> stillOf(rt::Container& view, const rt::Rect& area);
// Softens a change that the caller makes to the view right afterwards: a picture of the old state lies over the view
// and fades out.
void fadeOver(rt::Container& view, const rt::Rect& area, rt::Ms duration);

// Darkens everything below it and blocks touches there.
class BackgroundGlass final : public rt::Image {
public:
    explicit BackgroundGlass(const rt::Rect& area, std::uint32_t colour = 0, double alpha = 0.6);
};

// "1 : 02 : 03"
class CountdownTimeFormatter {
public:
    explicit CountdownTimeFormatter(std::string separator = " : ") : _separator(std::move(separator)) {}
    // Nothing in the app calls this yet: its countdowns all have the usual separator.
    static CountdownTimeFormatter withSeperator(std::string separator) {
        return CountdownTimeFormatter(std::move(separator));
    }
    std::string format(rt::Ms left, bool includeDays = false) const;  // days count as hours, or not at all

private:
    std::string _separator;
};

// The animations with which an overlay appears and disappears. The returned tween tells when they end.
struct OverlayTransitions {
    rt::Tween& (*show)(rt::Node& view);
    rt::Tween& (*hide)(rt::Node& view);
};
extern const OverlayTransitions DefaultGpuOverlayTransitions,  // grows a little beyond its size, then settles
    GpuSlideFromTopOverlayTransition;  // slides down from above the screen, where the view must stand at first

}  // namespace kelo
