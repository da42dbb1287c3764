/*
 * Checks the easing curves, which turn the elapsed fraction of a movement into the fraction of the
 * way covered, given also its full length.
 */
#include "runtime/display/Ease.hpp"

#include <gtest/gtest.h>

#include <cmath>

using namespace rt;

TEST(Ease, Curves) {
    // The values follow from the formulas: cubicOut at a quarter is 1 - 0.75^3 = 0.578125. In and
    // out are mirrored, so backIn at 0.25 is 1 - 1.064137. A name that is not known gives
    // cubicOut.
    const struct {
        const char* name;
        Ease ease;
        double atQuarter, atHalf, atThreeQuarters;
    } CASES[] = {
        {"linear", ease::linear, 0.25, 0.5, 0.75},
        {"quadIn", ease::quadIn, 0.0625, 0.25, 0.5625},
        {"quadOut", ease::quadOut, 0.4375, 0.75, 0.9375},
        {"cubicIn", ease::cubicIn, 0.015625, 0.125, 0.421875},
        {"cubicOut", ease::cubicOut, 0.578125, 0.875, 0.984375},
        {"sineIn", ease::sineIn, 0.07612, 0.292893, 0.617317},
        {"sineOut", ease::sineOut, 0.382683, 0.707107, 0.92388},
        {"strongInOut", ease::strongInOut, 0.015625, 0.5, 0.984375},
        {"backIn", ease::backIn, -0.064137, -0.087698, 0.18259},
        {"backOut", ease::backOut, 0.81741, 1.087698, 1.064137},
        {"bounceIn", ease::bounceIn, 0.027344, 0.234375, 0.527344},
        {"bounceOut", ease::bounceOut, 0.472656, 0.765625, 0.972656},
        {"elasticOut", ease::elasticOut(0.5, 0.5_s), 1.176777, 0.96875, 1.005524},
        {"elasticIn", ease::elasticIn(0.5, 0.5_s), -0.005524, 0.03125, -0.176777},
        {"by name", ease::named("CompatibleEasingType.EaseInBack"), -0.064137, -0.087698, 0.18259},
        {"unknown", ease::named("easeOut"), 0.578125, 0.875, 0.984375},
    };
    for (auto& [name, ease, atQuarter, atHalf, atThreeQuarters] : CASES) {
        SCOPED_TRACE(name);
        // Both ends are compared exactly, so that a movement starts and stops right on its values,
        // even with curves that overshoot.
        EXPECT_EQ(ease(0, 1_s), 0);
        EXPECT_NEAR(ease(0.25, 1_s), atQuarter, 1e-6);
        EXPECT_NEAR(ease(0.5, 1_s), atHalf, 1e-6);
        EXPECT_NEAR(ease(0.75, 1_s), atThreeQuarters, 1e-6);
        EXPECT_EQ(ease(1, 1_s), 1);
    }
}

TEST(Ease, SwingsTakeTheirTimeInSeconds) {
    // A swing lasts 0.5 s whatever the length, so its quarter is 125 ms: the fraction 0.25 of 500
    // ms, but 0.03125 of 4 s.
    Ease ease = ease::elasticOut(0.5, 0.5_s);
    for (Ms length : {500_ms, 1_s, 4_s})  // the end value is crossed after a quarter of a swing
        EXPECT_NEAR(ease(125_ms / length, length), 1, 1e-9);
}
