#pragma once
#include <string>

#include "runtime/display/Image.hpp"
#include "runtime/display/Tween.hpp"

// What views of many features share.

namespace kelo {

namespace GpuUtils {
rt::Rect getStageBounds(
    const rt::Node& node);  // the whole stage, in the node's own space; throws off the stage
}

// How a part of the view looks now, for the same place in it.
rt::Ref<rt::Image> stillOf(rt::Container& view, const rt::Rect& area);
// Softens a change that comes in this turn: a still of what is seen until then lies over the view and clears.
void fadeOver(rt::Container& view, const rt::Rect& area, rt::Ms duration);

// Darkens what lies beneath it and takes its touches.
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
    std::string format(rt::Ms left, bool includeDays = false) const;  // days as hours, or not at all

private:
    std::string _separator;
};

// How an overlay comes and goes. Whoever waits for the end listens to the tween.
struct OverlayTransitions {
    rt::Tween& (*show)(rt::Node& view);
    rt::Tween& (*hide)(rt::Node& view);
};
extern const OverlayTransitions DefaultGpuOverlayTransitions,  // grows, at first a little too far
    GpuSlideFromTopOverlayTransition;                          // from above the screen, where the view stands

}  // namespace kelo
