#include "common/contracts/Device.hpp"
#include "common/utils/Numbers.hpp"
#include "kit/LogLines.hpp"
#include "kit/Screen.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/widgets/RewardAnimations.hpp"
#include "shell/widgets/Toggles.hpp"
#include "texture_ids.hpp"

using namespace kelo;
using rt::make;

namespace {

constexpr std::uint32_t RED = 0xFF0000, GREEN = 0x00FF00, BLUE = 0x0000FF, WHITE = 0xFFFFFF;
const std::string CORNER = "corner", EDGE = "edge", SIDE = "side", CENTRE = "centre";

struct ToolkitTest : testing::Test {
    ToolkitTest() {
        NUMBER_FORMATTER_INSTANCE = NumberFormatterBuilder().useEnglishDefaults().build();
        addTexture(CORNER, {40, 50}, RED);
        addTexture(EDGE, {10, 50}, GREEN);
        addTexture(SIDE, {40, 10}, BLUE);
        addTexture(CENTRE, {10, 10}, WHITE);
    }
    void addTexture(const std::string& id, rt::Size size, std::uint32_t colour) {
        pack->add(id, rt::Texture::ofColour(colour, 1, size));
    }
    std::uint32_t colourAt(double x, double y) {
        world.run(20_ms);
        return screen.colourAt({x, y});
    }
    rt::Ref<CompatibleButton> addButton(std::string_view text) {
        ButtonStyle style{.skins = {{CORNER}, {EDGE}, {}}, .font = {}, .totalWidth = 100};
        return screen.root().add(build.getScalableButton(style, text));
    }

    kit::World world;
    rt::Fonts fonts;
    kit::Screen screen{world, {400, 300}};
    rt::Ref<rt::Assets> pack = make<rt::Assets>();
    rt::Ref<CompatibleAssetsManager> assets = make<CompatibleAssetsManager>(pack, true);
    CompatibleDisplayFactory build{*assets};
};

}  // namespace

TEST_F(ToolkitTest, LeavesAGapForAMissingPicture) {
    EXPECT_THROW(build.getImage("nothing"), rt::Error);
    EXPECT_THROW(build.getMovieclip("nothing", 30), rt::Error);
    auto patient = make<CompatibleAssetsManager>(pack);
    kit::LogLines log;
    auto gap = screen.root().add(CompatibleDisplayFactory(*patient).getImage("nothing"));
    EXPECT_EQ(log.take(), "Invalid texture id: nothing\n");
    EXPECT_EQ(gap->width(), 100);
    EXPECT_EQ(colourAt(50, 50), 0u);
}

// ---- Panels

TEST_F(ToolkitTest, BuildsPanelsFromTheirParts) {
    using Sizing = TiledComponentSizingType;
    struct Case {
        TiledSkin skin;
        rt::Size asked, expected;
    };
    for (const Case& known : {
             Case{{.ids = {CORNER, EDGE}, .flipLeftToRight = true}, {200, 0}, {200, 50}},
             Case{{.ids = {CORNER, EDGE}}, {200, 0}, {160, 50}},  // the right end stays empty
             Case{{.ids = {CORNER, EDGE, CORNER}, .flipTopToBottom = true}, {200, 120}, {200, 120}},
             Case{{.ids = {CORNER}, .flipLeftToRight = true}, {80, 0}, {80, 50}},
             Case{{.ids = {CORNER, EDGE, "", SIDE, CENTRE}, .flipLeftToRight = true}, {200, 160}, {200, 160}},
             Case{{{CORNER, EDGE, "", SIDE, CENTRE}, true, true, Sizing::REPEAT}, {205, 163}, {205, 163}},
             Case{{{CORNER, EDGE, "", SIDE, CENTRE}, true, true}, {200, 0}, {200, 110}},
         }) {
        auto panel = build.getPanel(known.skin, known.asked);
        EXPECT_NEAR(panel->width(), known.expected.width, 0.01);
        EXPECT_NEAR(panel->height(), known.expected.height, 0.01);
    }

    auto panel =
        screen.root().add(build.getPanel({{CORNER, EDGE, "", SIDE, CENTRE}, true, true}, {200, 160}));
    EXPECT_EQ(colourAt(190, 150), RED);
    EXPECT_EQ(colourAt(100, 150), GREEN);
    EXPECT_EQ(colourAt(190, 80), BLUE);
    EXPECT_EQ(colourAt(100, 80), WHITE);
    panel->setWidth(60);  // narrower than its ends: it shrinks as a whole
    EXPECT_NEAR(panel->width(), 60, 0.01);
    panel->setWidth(300);
    EXPECT_EQ(colourAt(290, 10), RED);
    EXPECT_EQ(colourAt(50, 10), GREEN);
}

// ---- Taps

TEST_F(ToolkitTest, ReportsTapsOnAnyPart) {
    auto part = screen.root().add(make<rt::Container>());
    part->add(build.getImage(CORNER));
    int taps = 0;
    onTap(*part, &screen.root(), [&] { ++taps; });
    screen.tap({5, 5});
    screen.drag({5, 5}, {200, 200}, 100_ms);
    EXPECT_EQ(taps, 1);
    part->add(build.getImage(CORNER))->setX(100);
    screen.tap({130, 5});
    EXPECT_EQ(taps, 2) << "it has grown";
    part->close();
    screen.tap({5, 5});
    EXPECT_EQ(taps, 2);
}

TEST_F(ToolkitTest, FingersNeedNotHitSmallPartsExactly) {
    setCurrentLayout(DeviceLayout::PHONE);
    auto part = screen.root().add(build.getImage(CORNER));
    part->setPosition({100, 100});
    auto box = screen.root().add(build.getCheckBox(CORNER, SIDE));
    box->setPosition({150, 100});
    std::string heard;
    onTap(*part, &screen.root(), [&] { heard += "part "; });
    box->sigToggled.add(box.get(), [&](bool isOn) { heard += isOn ? "on " : "off "; });
    screen.tap({80, 90});
    screen.tap({152, 110});  // the margin of one part doesn't cover its neighbour
    screen.tap({205, 140});
    screen.tap({70, 90});
    EXPECT_EQ(heard, "part on off ");
    setCurrentLayout({});
}

// ---- Controls

TEST_F(ToolkitTest, MovesTheFocusOfTabs) {
    auto bar = screen.root().add(make<CompatibleToggleTabBarViewComponent>());
    CompatibleToggleTabBarViewComponent::Tabs tabs{addButton("ONE"), addButton("TWO"), addButton("THREE")};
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
    bar->removeTabButton(*tabs[0]);
    EXPECT_EQ(bar->focusButton(), tabs[1]);
    EXPECT_EQ(tabs[1]->x(), 0);
}

TEST_F(ToolkitTest, TogglesByTaps) {
    auto toggle = screen.root().add(make<ToggleButtonComponent>(*assets, CORNER, SIDE));
    std::vector<bool> states;
    toggle->signalToggle.add(toggle.get(), [&](bool state) { states.push_back(state); });
    screen.tap({5, 5});
    toggle->setOn(false);
    screen.tap({5, 5});
    screen.tap({5, 5});
    EXPECT_EQ(states, (std::vector{true, true, false}));
    toggle->disable();
    screen.tap({5, 5});
    toggle->setOn(true);
    screen.tap({5, 5});
    EXPECT_EQ(states, (std::vector{true, true, false, false}));
}

TEST_F(ToolkitTest, CountsNumbers) {
    auto text = screen.root().add(build.getTextField({200, 40}, {}));
    bool isDone = false;
    animateNumbericText(*text, 500, 12500).sigDone.add(text.get(), [&] { isDone = true; });
    EXPECT_EQ(text->text(), "500");
    world.run(0.9_s);
    EXPECT_FALSE(isDone);
    world.run(0.2_s);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(text->text(), "12,500");
}

// ---- Rewards

TEST_F(ToolkitTest, FliesCoinsToTheBalance) {
    addTexture(TextureId::OVERLAY_ANIM_COIN_SPIN + std::string("01"), {20, 20}, GREEN);
    auto flight = make<CoinToBalanceAnimation>(*assets, rt::TextStyle{});
    EXPECT_THROW(flight->start({}, {}, 5, 100), rt::Error);
    screen.root().add(flight)->setPosition({50, 50});
    int completed = 0;
    flight->sigComplete.add(flight.get(), [&] { ++completed; });
    flight->start({300, 200}, {10, 10}, 5, 250);
    EXPECT_TRUE(screen.find("+2"));
    world.run(1.4_s);
    EXPECT_EQ(completed, 0);
    EXPECT_EQ(screen.colourAt({20, 20}), GREEN);
    world.run(0.1_s);
    EXPECT_EQ(completed, 1);
}

TEST_F(ToolkitTest, CollectsIconsOneByOne) {
    addTexture("icon", {20, 20}, GREEN);
    addTexture(TextureId::PAYMENT_COMPLETE_COLLECTION_SPARKLE_PLUS, {8, 8}, WHITE);
    auto collection = screen.root().add(make<CollectionAnimation>(*assets));
    bool isComplete = false;
    collection->sigComplete.add(collection.get(), [&] { isComplete = true; });
    collection->doAnimation({.iconId = "icon",
                             .from = {300, 100},
                             .to = {10, 10},
                             .isPlusEnabled = true,
                             .count = 3,
                             .interval = 100_ms});
    EXPECT_EQ(collection->children().size(), 3u);
    world.run(3.2_s);
    EXPECT_FALSE(isComplete);
    world.run(0.2_s);
    EXPECT_TRUE(isComplete);
}

TEST_F(ToolkitTest, SparklesOnceOrUntilItIsStopped) {
    addTexture("bonus/sparkle", {10, 10}, WHITE);
    auto field = screen.root().add(make<SparkleField>(*assets, rt::Size{200, 100}));
    field->startAnimation();
    EXPECT_EQ(field->children().size(), 10u);
    world.run(0.6_s);
    EXPECT_EQ(field->children().size(), 0u);

    field->addFadeAnimation({{50, 50}});
    int visible = 0;  // the moments are random
    for (int i = 0; i < 30; ++i, world.run(0.1_s)) visible += screen.colourAt({50, 50}) != 0;
    EXPECT_GT(visible, 5);
    field->removeFadeAnimation();
    EXPECT_EQ(colourAt(50, 50), 0u);
    EXPECT_EQ(field->width(), 200);
}
