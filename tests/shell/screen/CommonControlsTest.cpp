#include "shell/screen/CommonControls.hpp"

#include "kit/ViewTest.hpp"

using namespace kelo;
using rt::make;

using CommonControls = kit::ViewTest;
INSTANTIATE_TEST_SUITE_P(Layouts, CommonControls, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(CommonControls, WearTheSkinOfTheLayout) {
    screen.stage->setClearColour(0x5A161C);

    const CommonButtons styles;
    EXPECT_EQ(&styles.getButtonStyleById("unknown"), &styles.defaultLarge);
    double y = 40;
    for (const char* id : {"defaultLarge", "defaultSmall", "coinsLarge", "coinsSmall", "coinsTiny"}) {
        const ButtonStyle& style = styles.getButtonStyleById(id);
        auto button = screen.root().add(CompatibleDisplayFactory(*assets).getScalableButton(style, id));
        EXPECT_EQ(button->width(), style.totalWidth) << id;
        button->setPosition({60, y});
        y += button->height() + 24;
    }
    world.run(1_s);
    save("buttons");
}
