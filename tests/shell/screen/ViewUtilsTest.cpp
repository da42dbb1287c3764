#include "shell/screen/ViewUtils.hpp"

#include "kit/Screen.hpp"
#include "shell/widgets/BaseComponent.hpp"

using namespace kelo;

TEST(FadeOver, LeadsFromWhatWasSeenToWhatFollowsAndHoldsNoTouches) {
    constexpr std::uint32_t RED = 0xFF0000, BLUE = 0x0000FF;
    kit::World world;
    kit::Screen screen(world, {100, 100});
    auto view = screen.root().add(rt::make<rt::Container>());
    view->setScale(0.75);
    view->setX(10.5);
    auto square = view->add(rt::make<rt::Image>(rt::Size{80, 80}, RED));
    int taps = 0;
    onTap(*square, square.get(), [&taps] { ++taps; });
    world.run(20_ms);

    fadeOver(*view, view->localBounds(), 200_ms);
    square->setColour(BLUE);
    EXPECT_EQ(screen.colourAt({40, 30}), RED);
    screen.tap({40, 30});
    EXPECT_EQ(taps, 1);
    const std::uint32_t midway = screen.colourAt({40, 30});
    EXPECT_TRUE(midway != RED && midway != BLUE) << midway;
    world.run(300_ms);
    EXPECT_EQ(screen.colourAt({40, 30}), BLUE);
    EXPECT_EQ(view->children().size(), 1u);
}
