/*
 * Computes which part of the way is done at a part of the time. Several curves are mirror images
 * of others, as 1 - f(1 - part): quad, cubic and back are written as In, bounce and swing as Out.
 * named() looks up a curve by its full name.
 */
#include "runtime/display/Ease.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace rt::ease {

namespace {

double swingOut(double part, double amplitude, double swings) {
    // asin() needs 1 / amplitude to be at most 1. The shift by this angle makes the curve start at
    // 0: amplitude * -(1 / amplitude) + 1.
    amplitude = std::max(amplitude, 1.);
    double angle = 2 * std::numbers::pi * swings * part - std::asin(1 / amplitude);
    return amplitude * std::exp2(-10 * part) * std::sin(angle) + 1;
}

double swingIn(double part, double amplitude, double swings) {
    return 1 - swingOut(1 - part, amplitude, swings);
}

}  // namespace

double linear(double part) {
    return part;
}

double quadIn(double part) {
    return part * part;
}

double quadOut(double part) {
    return 1 - quadIn(1 - part);
}

double cubicIn(double part) {
    return part * part * part;
}

double cubicOut(double part) {
    return 1 - cubicIn(1 - part);
}

double sineIn(double part) {
    return 1 - std::cos(part * std::numbers::pi / 2);
}

double sineOut(double part) {
    return std::sin(part * std::numbers::pi / 2);
}

double strongInOut(double part) {
    // Gives 16 / 32 = 0.5 at the middle, so both halves meet there.
    auto half = [](double p) { return 16 * p * p * p * p * p; };
    return part < 0.5 ? half(part) : 1 - half(1 - part);
}

double backIn(double part) {
    constexpr double OVERSHOOT = 1.70158;  // passes the end by a tenth of the way
    // Negative at first, about -0.088 at 0.5, so users must cope with values outside 0 to 1.
    return part * part * ((OVERSHOOT + 1) * part - OVERSHOOT);
}

double backOut(double part) {
    return 1 - backIn(1 - part);
}

double bounceIn(double part) {
    return 1 - bounceOut(1 - part);
}

double bounceOut(double part) {
    struct Bounce {
        double end, middle, depth;  // in parts of 1 / 2.75
    };
    // One parabola for each bounce, and each reaches 1 at its end. A part of 0.5 is time 1.375, in
    // the second one: 0.125 squared + 0.75 = 0.765625. HUGE_VAL stops the search.
    static constexpr Bounce BOUNCES[] = {
        {1, 0, 0}, {2, 1.5, 0.75}, {2.5, 2.25, 0.9375}, {HUGE_VAL, 2.625, 0.984375}};
    double time = part * 2.75;
    const Bounce* bounce = BOUNCES;
    while (time >= bounce->end) ++bounce;
    double fromMiddle = time - bounce->middle;
    return fromMiddle * fromMiddle + bounce->depth;  // 7.5625 is the square of 2.75
}

Ease elasticIn(double amplitude, Ms period) {
    return {swingIn, amplitude, period};
}

Ease elasticOut(double amplitude, Ms period) {
    return {swingOut, amplitude, period};
}

Ease named(std::string_view name) {
    static const struct {
        std::string_view name;
        Ease ease;
    } NAMES[] = {
        {"CompatibleEasingType.EaseLinear", linear},
        {"CompatibleEasingType.EaseIn", cubicIn},
        {"CompatibleEasingType.EaseOut", cubicOut},
        {"CompatibleEasingType.EaseInBack", backIn},
        {"CompatibleEasingType.EaseOutBack", backOut},
        {"CompatibleEasingType.EaseInBounce", bounceIn},
        {"CompatibleEasingType.EaseOutBounce", bounceOut},
        {"CompatibleEasingType.EaseInElastic", elasticIn(0.5, 0.2_s)},
        {"CompatibleEasingType.EaseOutElastic", elasticOut(0.5, 0.2_s)},
    };
    auto found =
        std::find_if(std::begin(NAMES), std::end(NAMES), [&](auto& row) { return row.name == name; });
    return found != std::end(NAMES) ? found->ease : Ease(cubicOut);
}

}  // namespace rt::ease
