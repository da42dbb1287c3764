#include "kit/Witness.hpp"
#include "slots/canyonrush/Paytable.hpp"
#include "tests/slots/GameTest.hpp"

using namespace slots;

namespace {

class Paytables : public GameTest {};
INSTANTIATE_TEST_SUITE_P(Layouts, Paytables,
                         testing::Values(kelo::DeviceLayout::PHONE, kelo::DeviceLayout::TABLET),
                         [](const auto& test) { return std::string(kelo::valueOf(test.param)); });

}  // namespace

TEST_P(Paytables, ItSaysOnceThatItHasClosed) {
    parts->registerComponent<MobilePaytable, canyonrush::MobilePaytable_canyonrush,
                             canyonrush::PaytableSkin_canyonrush>();
    auto paytable = parts->getComponentInstanceOf<MobilePaytable>();
    show(*paytable);
    core.add(rt::make<PaytableMediator>(paytable).as<rt::Mediator>());
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesComponent::PAYTABLE_CLOSED, "closed");
    core.add(witness.as<rt::Mediator>());
    EXPECT_FALSE(screen.find("close paytable"));
    core.send(NotesComponent::PAYTABLE_BUTTON_CLICKED);
    world.run(rt::Ms{100});
    save("paytable");
    screen.tap("close paytable");
    core.send(NotesComponent::CLOSE_PAYTABLE);
    EXPECT_EQ(witness->take(), "closed ");
    core.send(NotesComponent::PAYTABLE_BUTTON_CLICKED);
    core.send(NotesComponent::CLOSE_PAYTABLE);
    EXPECT_EQ(witness->take(), "closed ");
}

TEST(PageControl, AFlickOrHalfAPagesWayTurnsOnePage) {
    kit::World world;
    kit::Screen screen(world, {200, 50});
    auto strip = screen.root().add(rt::make<rt::Container>());
    strip->add(rt::make<rt::Image>(rt::Size{600, 50}));
    auto control = rt::make<MobilePageControl>(screen.root(), *strip, 3, 200);
    constexpr struct {
        double way;
        int milliseconds, page;
    } DRAGS[] = {{80, 150, 0},    // before the first there is nothing
                 {-15, 150, 1},   //
                 {-8, 150, 1},    // too short
                 {-15, 30, 1},    // a tap that has slipped
                 {-90, 400, 1},   // too slow for so short a way
                 {-105, 400, 2},  //
                 {-105, 400, 2},  // behind the last neither
                 {90, 150, 1}};
    for (auto [way, milliseconds, page] : DRAGS) {
        screen.drag({100, 25}, {100 + way, 25}, rt::Ms(milliseconds));
        world.run(rt::Ms{450});
        EXPECT_EQ(strip->x(), -200 * page) << way << " in " << milliseconds;
    }
}
