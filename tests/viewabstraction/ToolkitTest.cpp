#include "kit/Screen.hpp"
#include "runtime/display/Fonts.hpp"
#include "viewabstraction/Toggles.hpp"

using namespace kelo;
using rt::make;

class ToolkitTest : public testing::Test {
protected:
    ToolkitTest() {
        for (auto [name, width, height, colour] : {std::tuple{"corner", 40, 50, 0xFF0000},
                                                   {"edge", 10, 50, 0x00FF00},
                                                   {"side", 40, 10, 0x0000FF},
                                                   {"centre", 10, 10, 0xFFFFFF}})
            pack->add(name, rt::Texture::ofColour(std::uint32_t(colour), 1, {double(width), double(height)}));
        assets = make<CompatibleAssetsManager>(pack, true);
    }
    std::uint32_t colourAt(double x, double y) {
        world.run(rt::Ms{20});
        return screen.colourAt({x, y});
    }

    kit::World world;
    rt::Fonts fonts;
    kit::Screen screen{world, {400, 300}};
    rt::Ref<rt::Assets> pack = make<rt::Assets>();
    rt::Ref<CompatibleAssetsManager> assets;
};

TEST_F(ToolkitTest, BuildsPanelsFromTheirParts) {
    struct Case {
        TiledSkin skin;
        rt::Size asked, expected;
    };
    const std::string corner = "corner", edge = "edge", side = "side", centre = "centre";
    for (const Case& known : {
             Case{{.ids = {corner, edge}, .flipLeftToRight = true}, {200, 0}, {200, 50}},
             Case{{.ids = {corner, edge}}, {200, 0}, {200, 50}},
             Case{{.ids = {corner}, .flipLeftToRight = true}, {80, 0}, {80, 50}},
             Case{{.ids = {corner, edge, "", side, centre}, .flipLeftToRight = true, .flipTopToBottom = true},
                  {200, 160},
                  {200, 160}},
             Case{{.ids = {corner, edge, "", side, centre},
             .flipLeftToRight = true,
             .flipTopToBottom = true,
             .sizing = TiledComponentSizingType::REPEAT},
                  {205, 163},
                  {205, 163}},
         }) {
        auto panel = make<TiledComponent>(*assets, known.skin, known.asked);
        EXPECT_NEAR(panel->width(), known.expected.width, 0.01);
        EXPECT_NEAR(panel->height(), known.expected.height, 0.01);
    }
    auto panel = screen.root().add(make<TiledComponent>(
        *assets, TiledSkin{{corner, edge, "", side, centre}, true, true}, rt::Size{200, 160}));
    EXPECT_EQ(colourAt(190, 150), 0xFF0000u);
    EXPECT_EQ(colourAt(100, 150), 0x00FF00u);
    EXPECT_EQ(colourAt(190, 80), 0x0000FFu);
    EXPECT_EQ(colourAt(100, 80), 0xFFFFFFu);
    panel->setWidth(60);  // narrower than its ends: it shrinks as a whole
    EXPECT_NEAR(panel->width(), 60, 0.01);
    panel->setWidth(300);
    EXPECT_EQ(colourAt(290, 10), 0xFF0000u);
}

TEST_F(ToolkitTest, ReportsTapsAndKeepsItsLook) {
    auto button =
        screen.root().add(scalableButton(*assets, {{"corner", "", "side"}, {"edge", "", "centre"}, {}}, 100));
    button->setText("GO", {});
    int taps = 0;
    button->sigClick.add(button.get(), [&] { ++taps; });
    screen.tap("GO");
    EXPECT_EQ(taps, 1);
    screen.drag({50, 25}, {300, 200}, rt::Ms{100});
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(colourAt(5, 5), 0xFF0000u);

    button->setEnabled(false);
    screen.tap("GO");
    button->setEnabled(true);
    EXPECT_EQ(taps, 1);
    screen.tap("GO");
    EXPECT_EQ(taps, 2);
    EXPECT_EQ(colourAt(5, 5), 0xFF0000u);
}

TEST_F(ToolkitTest, MovesTheFocusOfTabs) {
    auto bar = screen.root().add(make<CompatibleToggleTabBarViewComponent>());
    CompatibleToggleTabBarViewComponent::Tabs tabs;
    for (const char* name : {"ONE", "TWO", "THREE"}) {
        tabs.push_back(scalableButton(*assets, {{"corner"}, {"edge"}, {}}, 100));
        tabs.back()->setText(name, {});
    }
    std::string heard;
    bar->sigFocusButtonChanged.add(bar.get(),
                                   [&](const rt::Ref<CompatibleButton>& tab) { heard += tab->text() + " "; });
    bar->setTabButtons(tabs);
    EXPECT_EQ(heard, "");
    screen.tap("TWO");
    screen.tap("TWO");
    EXPECT_EQ(heard, "TWO ");
    EXPECT_TRUE(tabs[0]->enabled());
    bar->setTabsThatCannotFocus({tabs[2]});
    screen.tap("THREE");
    EXPECT_EQ(heard, "TWO THREE ");
    EXPECT_EQ(bar->focusButton(), tabs[1]);
}

TEST_F(ToolkitTest, TogglesByTaps) {
    auto toggle = screen.root().add(make<ToggleButtonComponent>(*assets, "corner", "side"));
    std::vector<bool> states;
    toggle->signalToggle.add(toggle.get(), [&](bool state) { states.push_back(state); });
    screen.tap({5, 5});
    toggle->setOn(false);
    screen.tap({5, 5});
    screen.tap({5, 5});
    EXPECT_EQ(states, (std::vector{true, true, false}));
    EXPECT_THROW(assets->getTexture("nothing"), rt::Error);
}
