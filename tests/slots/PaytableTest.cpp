#include "kit/Witness.hpp"
#include "slots/canyonrush/Paytable.hpp"
#include "tests/slots/GameTest.hpp"

using namespace slots;

namespace {

struct TurningButtonsSkin : canyonrush::PaytableSkin_canyonrush {
    inline static const IOSAssetsPack* package;
    TurningButtonsSkin() {
        TexturePrevPageButton[0] = package->assetsManager->getTexture("btn_left");
        TextureNextPageButton[0] = package->assetsManager->getTexture("btn_right");
    }
};

struct Paytables : GameTest {
    Paytables() { service->setCommsBridge(bridge); }
};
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
    world.run(100_ms);
    save("paytable");
    screen.tap("close paytable");
    core.send(NotesComponent::CLOSE_PAYTABLE);
    EXPECT_EQ(witness->take(), "closed ");
    core.send(NotesComponent::PAYTABLE_BUTTON_CLICKED);
    core.send(NotesComponent::CLOSE_PAYTABLE);
    EXPECT_EQ(witness->take(), "closed ");
}

TEST_P(Paytables, AreTurnedSoonAfterTheTapThatOpensThem) {
    parts->registerComponent<MobilePaytable, canyonrush::MobilePaytable_canyonrush,
                             canyonrush::PaytableSkin_canyonrush>();
    auto paytable = parts->getComponentInstanceOf<MobilePaytable>();
    show(*paytable);
    core.add(rt::make<PaytableMediator>(paytable).as<rt::Mediator>());
    const rt::Point at{screen.stage->size().width / 2, screen.stage->size().height / 2};
    screen.tap(at);
    core.send(NotesComponent::PAYTABLE_BUTTON_CLICKED);
    const auto before = screen.stage->picture().bytes;
    screen.drag(at, at - rt::Point{190, 0}, 150_ms);
    world.run(1_s);
    save("paytable-turned");
    EXPECT_TRUE(screen.stage->picture().bytes != before) << "still the first page";
}

TEST_P(Paytables, ButtonsTurnThePagesInACircle) {
    TurningButtonsSkin::package = package.get();
    parts->registerComponent<Paytable, Paytable, TurningButtonsSkin>();
    auto paytable = parts->getComponentInstanceOf<Paytable>();
    show(*paytable);
    core.add(rt::make<PaytableMediator>(paytable).as<rt::Mediator>());
    const Textures pages = package->assetsManager->getTexturesWithPrefix("Page-");
    auto isShown = [&](std::size_t page) {
        const auto& parts = paytable->children();
        return std::any_of(parts.begin(), parts.end(), [&](const Ref<rt::Node>& part) {
            const auto image = part.as<rt::Image>();
            return image && image->texture() == pages.at(page);
        });
    };
    core.send(NotesComponent::PAYTABLE_BUTTON_CLICKED);
    screen.tap("previous page");
    EXPECT_TRUE(isShown(pages.size() - 1));
    screen.tap("next page");
    screen.tap("next page");
    EXPECT_TRUE(isShown(1));
    core.send(NotesComponent::PAYTABLE_NEXT_CLICKED);
    save("paytable-buttons");
    core.send(NotesExternal::CLOSE_PAYTABLE_EXTERNAL);
    core.send(NotesComponent::PAYTABLE_BUTTON_CLICKED);
    EXPECT_TRUE(isShown(0));
}

TEST_P(Paytables, TheWebsButtonsEndAtTheFirstPageAndTheLast) {
    TurningButtonsSkin::package = package.get();
    parts->registerComponent<AbstractPaytable, canyonrush::WebPaytable_canyonrush, TurningButtonsSkin>();
    auto paytable = parts->getComponentInstanceOf<canyonrush::WebPaytable_canyonrush>();
    show(*paytable);
    core.add(rt::make<canyonrush::PaytableMediator_canyonrush>(paytable).as<rt::Mediator>());
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesComponent::PAYTABLE_NEXT_CLICKED, "next")
        .hear(NotesComponent::PAYTABLE_PREVIOUS_CLICKED, "previous");
    core.add(witness.as<rt::Mediator>());
    core.send(NotesComponent::PAYTABLE_BUTTON_CLICKED);
    EXPECT_FALSE(isEnabled("previous page"));
    int turned = 0;
    for (; isEnabled("next page"); ++turned) screen.tap("next page");
    EXPECT_EQ(turned + 1, int(package->assetsManager->getTexturesWithPrefix("Page-").size()));
    EXPECT_EQ(witness->take(), "next next next next next ");
    screen.tap("previous page");
    EXPECT_EQ(witness->take(), "previous ");
    save("paytable-web");
    screen.tap("close paytable");
    core.send(NotesComponent::PAYTABLE_BUTTON_CLICKED);
    EXPECT_TRUE(isEnabled("next page") && !isEnabled("previous page"));
}

TEST(PageControl, AFlickOrHalfAPagesWayTurnsOnePage) {
    kit::World world;
    kit::Screen screen(world, {200, 50});
    auto strip = screen.root().add(rt::make<rt::Container>());
    strip->add(rt::make<rt::Image>(rt::Size{600, 50}));
    auto control = rt::make<MobilePageControl>(screen.root(), *strip, 3, 200);
    constexpr struct {
        double way;
        rt::Ms time;
        int page;
    } DRAGS[] = {{80, 150_ms, 0},    // there is no page before the first
                 {-15, 150_ms, 1},   //
                 {-8, 150_ms, 1},    // too short
                 {-15, 30_ms, 1},    // a tap that has slipped
                 {-90, 400_ms, 1},   // too slow for so short a way
                 {-105, 400_ms, 2},  //
                 {-105, 400_ms, 2},  // there is no page after the last
                 {90, 150_ms, 1}};
    for (auto [way, time, page] : DRAGS) {
        screen.drag({100, 25}, {100 + way, 25}, time);
        world.run(450_ms);
        EXPECT_EQ(strip->x(), -200 * page) << way << " in " << time / 1_ms;
    }
    control->turn(1);
    control->resetPages();
    world.run(450_ms);
    EXPECT_EQ(strip->x(), 0);
}
