/*
 * Checks that nodes are centred and lined up by their visible bounds, whatever their pivot or
 * scale, and that halves are rounded down.
 */
#include "runtime/display/Layout.hpp"

#include "kit/World.hpp"
#include "runtime/display/Image.hpp"

using namespace rt;

TEST(Layout, PutsEdgesOnWholePoints) {
    kit::World world;
    auto one = make<Image>(Size{10, 20}), other = make<Image>(Size{15, 10});
    one->setPivot({5, 10});
    other->setScaleX(-2);
    centre(*one, {100, 50, 25, 25});
    EXPECT_EQ(one->bounds(), (Rect{107, 52, 10, 20}));
    centreX(*other, {0, 0, 35, 0});
    EXPECT_EQ(other->bounds(), (Rect{2, 0, 30, 10}));
    // The row is 10 + 5 + 30 = 45 wide, so it starts at 55 / 2 = 27.5, rounded to 27.
    row({one.get(), other.get()}, {0, 0, 100, 25}, 5);
    EXPECT_EQ(one->bounds(), (Rect{27, 2, 10, 20}));
    EXPECT_EQ(other->bounds(), (Rect{42, 7, 30, 10}));
}
