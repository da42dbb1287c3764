/*
 * Checks which parts of a frame are reported as changed. A frame is described between begin() and
 * end(), and end() gives the areas to draw again, rounded out to squares of 32 points. When
 * begin() returns false, the description is skipped, yet end() must still be called.
 */
#include "runtime/display/Changes.hpp"

#include <gtest/gtest.h>

using namespace rt;

namespace {

constexpr Size SCREEN{640, 320};
constexpr Rect ALL{0, 0, 640, 320};

struct ChangesTest : testing::Test {
    // A frame with a background and a spot of 10 x 10.
    std::vector<Rect> show(Point spot, int age = 1) {
        if (changes.begin(SCREEN)) {
            changes.add(ALL, 1);
            changes.add({spot.x, spot.y, 10, 10}, std::uint64_t(spot.x));
        }
        return changes.end(age);
    }
    Changes changes;
};

using Areas = std::vector<Rect>;

}  // namespace

TEST_F(ChangesTest, AreWhereSomethingWasAndWhereItIs) {
    EXPECT_EQ(show({0, 0}), Areas{ALL});
    EXPECT_EQ(show({0, 0}), Areas{});
    // The old spot lies in the first square. The new one covers y = 60 to 70 and so crosses the
    // border at 64, which makes its area two squares high.
    EXPECT_EQ(show({100, 60}), (Areas{{0, 0, 32, 32}, {96, 32, 32, 64}}));
    changes.forget();
    EXPECT_EQ(show({100, 60}), Areas{ALL});
}

TEST_F(ChangesTest, CountFromTheFrameThatTheBufferHolds) {
    for (double x : {100, 200}) EXPECT_EQ(show({x, 0}, 2), Areas{ALL}) << "two frames ago nothing was known";
    // The buffer holds the frame with the spot at 100, so that place and 300 need drawing. The
    // spot at 200 was never in this buffer.
    EXPECT_EQ(show({300, 0}, 2), (Areas{{96, 0, 32, 32}, {288, 0, 32, 32}}));
    EXPECT_EQ(show({300, 0}, 2), Areas{}) << "it need not be shown again";
    EXPECT_EQ(show({400, 0}, 0), Areas{ALL}) << "of unknown age";
}

TEST_F(ChangesTest, AreNotSoughtWhileMuchMoves) {
    std::uint64_t colour = 0;
    int watched = 0;
    auto flicker = [&] {
        if (changes.begin(SCREEN)) changes.add(ALL, ++colour), ++watched;
        return changes.end(1);
    };
    for (int i = 0; i < 100; ++i) EXPECT_EQ(flicker(), Areas{ALL});
    // Describing each frame is wasted work while everything changes, so begin() declines most of
    // the time.
    EXPECT_LT(watched, 30);
    for (int i = 0; i < 12; ++i) show({0, 0});
    EXPECT_EQ(show({8, 0}), (Areas{{0, 0, 32, 32}})) << "it is calm again";
}
