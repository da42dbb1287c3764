#include "kit/Screen.hpp"
#include "runtime/display/Button.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Image.hpp"
#include "slots/engine/debug/LayoutHelper.hpp"
#include "slots/Table.hpp"

using namespace slots;

TEST(SlotUILayoutHelper, TellsWhatLiesUnderAFingerAndKeepsItFromTheGame) {
    kit::World world;
    rt::Fonts fonts;
    kit::Screen screen{world};
    auto game = screen.root().add(rt::make<rt::Container>());
    auto layer = game->add(rt::make<rt::Container>());
    layer->setPosition({100, 100});
    layer->setTouchable(false);
    auto picture = layer->add(rt::make<rt::Image>(rt::Size{50, 50}));
    auto button = game->add(rt::make<rt::Button>(rt::Button::Faces{rt::make<rt::Image>(rt::Size{80, 40})},
                                                 rt::Button::Feedback()));
    int clicks = 0;
    button->sigClick.add(button.get(), [&] { ++clicks; });

    auto helper = game->add(rt::make<SlotUILayoutHelper>());
    std::vector<std::pair<Ref<rt::Node>, rt::Point>> pressed;
    helper->sigMouseDown.add(helper.get(), [&](const Ref<rt::Node>& element, rt::Point at) {
        pressed.push_back({element, at});
    });
    helper->sigMouseDragging.add(helper.get(), [&](const Ref<rt::Node>& element, rt::Point at) {
        element->setPosition(element->matrix() * at);
    });
    screen.tap({20, 20});
    screen.tap({110, 120});
    screen.tap({500, 500});
    ASSERT_EQ(pressed.size(), 2u);
    EXPECT_TRUE(pressed[0].first == button && pressed[1].first == picture);
    EXPECT_EQ(pressed[1].second, (rt::Point{10, 20}));
    EXPECT_EQ(clicks, 0);

    screen.drag({110, 110}, {300, 300}, 200_ms);
    EXPECT_EQ(picture->toStage({}), (rt::Point{300, 300}));
    helper->close();
    screen.tap({20, 20});
    EXPECT_EQ(clicks, 1);

    auto ofPictures = game->add(rt::make<SlotUILayoutHelper>(
        [](const rt::Node& element) { return bool(dynamic_cast<const rt::Image*>(&element)); }));
    pressed.clear();
    ofPictures->sigMouseDown.add(ofPictures.get(), [&](const Ref<rt::Node>& element, rt::Point at) {
        pressed.push_back({element, at});
    });
    screen.tap({20, 20});
    screen.tap({310, 310});
    ASSERT_EQ(pressed.size(), 1u);
    EXPECT_EQ(pressed[0].first, picture);
}

TEST(SlotUILayoutHelper, LiesOnAGameUntilItsToolIsDone) {
    Table table(kelo::DeviceLayout::PHONE);
    auto helper = table.call("setDebugMode", {"LAYOUT_MODE", true}).as<SlotUILayoutHelper>();
    int presses = 0;
    helper->sigMouseDown.add(helper.get(), [&](const Ref<rt::Node>&, rt::Point) { ++presses; });
    table.spin();
    table.world.run(500_ms);
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(table.spins, 0);
    table.call("setDebugMode", {"LAYOUT_MODE", false});
    table.spin();
    table.world.run(500_ms);
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(table.spins, 1);
    EXPECT_THROW(table.call("setDebugMode", {"MODE", true}), rt::Error);
}
