#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "kit/WholeApp.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

const rt::DeviceProfile WIDE_TABLET{{1280, 800}, 160};

struct WideScreens : kit::WholeApp {
    WideScreens()
        : WholeApp(GetParam() == DeviceLayout::PHONE ? rt::DeviceProfile::LONG_PHONE : WIDE_TABLET) {}

    void expectFull(std::string_view inTheMiddle) {
        awaitSight(inTheMiddle);
        save("wide-" + std::to_string(++_count));
        const double width = app->device.size.width;
        const rt::Rect seen = lobby().proxy<OverlayProxy>().activeOverlay()->view->boundsIn(screen.root());
        EXPECT_LT(seen.x, 1) << inTheMiddle;
        EXPECT_GT(seen.right(), width - 1) << inTheMiddle;
        EXPECT_NEAR(kit::middleOf(*screen.find(inTheMiddle)).x, width / 2, 2) << inTheMiddle;
        lobby().proxy<OverlayProxy>().closeAll();
    }

private:
    int _count = 0;  // of the pop-ups
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, WideScreens, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(WideScreens, AreFilledByLargePopUps) {
    using Note = NotesShowSlotsOverlay;
    rules->options.welcomesPlayers = true;
    reachLogin();
    screen.tap("guest");
    expectFull("play now");
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
    world.run(3_s);
    screen.tap("SAVE PROGRESS");
    expectFull("Why should I log in?");
    lobby().send(Note::SHOW_PLUS_MODE_ENDED_OVERLAY);
    expectFull("get plus");
    lobby().send(Note::SHOW_APPLICATION_OFFLINE_OVERLAY, "Closed");
    expectFull("Closed");
}
