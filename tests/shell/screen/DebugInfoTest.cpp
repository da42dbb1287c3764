#include "shell/screen/DebugInfo.hpp"

#include "kit/ViewTest.hpp"

using namespace kelo;

using DebugInfoTest = kit::ViewTest;

TEST_P(DebugInfoTest, NamesTheSlotAndItsServersForTesters) {
    auto info = screen.root().add(rt::make<DebugInfoView>());
    info->setX(size.width - info->width());
    info->updatePlatformURL("https://apps/def/yz");
    info->updatePlatformURL("a/bc");
    info->updateSlot("abc", "1.2", "7");
    EXPECT_TRUE(screen.find("SKIN: ABC\nSLOT V: 1.2\nASSET V: 7\nENV: DEF"));
    world.run(50_ms);
    save("debug-info");
}

INSTANTIATE_TEST_SUITE_P(Layouts, DebugInfoTest, kit::LAYOUTS, kit::nameOfLayout);
