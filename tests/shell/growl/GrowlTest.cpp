#include "kit/Search.hpp"
#include "kit/ViewTest.hpp"
#include "kit/Witness.hpp"
#include "shell/growl/GrowlView.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/Register.hpp"

using namespace kelo;
using rt::make;

namespace {

struct GrowlTest : kit::ViewTest {
    GrowlTest() {
        registerGrowl(core);
        core.add(make<OverlayProxy>());
        core.add(make<GrowlProxy>());
        core.add(make<GrowlContainerMediator>(layer));
        witness
            ->hear(NotesGrowl::ADD_TO_DISPLAYLIST, [](const GrowlVO& growl) { return "+" + growl->name(); })
            .hear(NotesGrowl::REMOVE_FROM_DISPLAYLIST,
                  [](const GrowlVO& growl) { return "-" + growl->name(); })
            .hear(NotesGrowl::ALL_GROWLS_REMOVED, "none");
        core.add(witness);
    }
    GrowlVO ask(const std::string& name) {
        auto growl = make<BaseGrowlMediator>(make<BaseSlotsGrowlView>(*assets), name);
        core.proxy<GrowlProxy>().addGrowl(growl);
        return growl;
    }

    rt::Ref<GrowlContainerView> layer =
        screen.root().add(make<GrowlContainerView>(rt::Rect{0, 0, size.width, size.height}));
    rt::Ref<kit::Witness> witness = make<kit::Witness>();
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, GrowlTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(GrowlTest, OneAfterTheOtherShowsForItsTime) {
    auto first = ask("a"), second = ask("b"), third = ask("c");
    EXPECT_EQ(witness->take(), "+a +b +c ");
    world.run(1_s);
    save("growl");
    EXPECT_TRUE(first->view->onStage());
    EXPECT_FALSE(second->view->onStage());

    core.send(NotesGrowl::GROWL_CLOSED, second);  // while it waits
    EXPECT_EQ(witness->take(), "-b ");
    world.run(4.1_s);
    EXPECT_EQ(witness->take(), "") << "it still goes";
    world.run(400_ms);
    EXPECT_EQ(witness->take(), "-a ");
    EXPECT_TRUE(third->view->onStage());
    world.run(4.9_s);
    EXPECT_EQ(witness->take(), "") << "its time began when it was shown";
    world.run(500_ms);
    EXPECT_EQ(witness->take(), "-c none ");
}

// Two pop-ups are asked for right after the growl. The second one waits until the coins of the first have landed.
TEST_P(GrowlTest, WaitsForTheEndOfAllPopUps) {
    auto& overlays = core.proxy<OverlayProxy>();
    auto growl = ask("a");
    for (const char* name : {"first", "second"})
        overlays.addOverlay(make<BaseSlotsOverlayMediator>(name, make<BaseSlotsOverlayView>(*assets)));
    world.run(10_s);
    EXPECT_FALSE(growl->view->onStage());
    auto flight = overlays.hold();
    overlays.removeActiveOverlay();
    world.run(1_s);
    EXPECT_FALSE(growl->view->onStage());
    flight->close();
    overlays.removeActiveOverlay();
    world.run(4.9_s);
    EXPECT_TRUE(growl->view->onStage()) << "it has all of its time";
    world.run(500_ms);
    EXPECT_EQ(witness->take(), "+a -a none ");
}

TEST_P(GrowlTest, GoesWithATap) {
    auto growl = ask("a");
    growl->view->slides = true;
    world.run(20_ms);
    EXPECT_GT(growl->view->x(), 0.9 * size.width) << "it comes in over the edge";
    world.run(300_ms);
    const double x = growl->view->x();
    screen.tap(kit::middleOf(*growl->view));
    world.run(100_ms);
    EXPECT_NE(growl->view->x(), x);
    world.run(200_ms);
    EXPECT_EQ(witness->take(), "+a -a none ");

    growl = ask("b");
    world.run(300_ms);
    screen.tap(kit::middleOf(growl->view->childAt(1)));
    EXPECT_EQ(witness->take(), "+b -b none ") << "the cross closes it at once";
}

TEST_P(GrowlTest, IsRefusedWhenItIsThereAlready) {
    auto growl = ask("a");
    core.proxy<GrowlProxy>().addGrowl(growl);
    EXPECT_EQ(witness->take(), "+a ");
    EXPECT_THROW(ask("a"), rt::Error);
    core.send(NotesGrowl::GROWL_CLOSED, growl);
    core.send(NotesGrowl::GROWL_CLOSED, growl);
    EXPECT_EQ(witness->take(), "-a none ");
}
