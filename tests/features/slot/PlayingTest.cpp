#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/data/LobbyItems.hpp"
#include "features/profile/Balance.hpp"
#include "features/profile/LevelProgress.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "kit/WholeApp.hpp"

using namespace kelo;

namespace {

// The sample slot in the whole app, against the server's own rules.
struct SlotInTheApp : kit::WholeApp {
    SlotInTheApp() {  // of the static files only its packages, since pictures take time
        const std::filesystem::path files = (rt::folders().temp / "static").text(),
                                    built = server::builtFiles().text();
        const std::string layout(valueOf(GetParam()));
        for (const std::string& file : {std::string("slots/slot_sample.1.module"),
                                        layout + "/assets_sample_" + layout + "_etc.1.module"}) {
            const auto package = std::filesystem::path("slots/android") / file;
            std::filesystem::create_directories((files / package).parent_path());
            std::filesystem::copy(built / package, files / package);
        }
        rules = rt::make<server::Operator>(server::Operator::Options{.files = rt::Path(files.string())});
    }

    static MobileActiveSlotModuleProxy& slots() { return lobby().proxy<MobileActiveSlotModuleProxy>(); }
    static double balance() { return lobby().proxy<BalanceProxy>().balance(); }
    static double xp() { return lobby().proxy<LevelProgressProxy>().levelProgress()->currentXp; }
    void select() {
        lobby().send(NotesLobby::SLOT_ICON_SELECTED, lobby().proxy<LobbyIconsProxy>().getSlotItem("sample"));
    }
    void download() {
        reachLobby();
        select();
        await("the package",
              [] { return lobby().proxy<SlotsProxy>().getSlotById("sample")->isDownloaded(); });
    }
    void play() {
        download();
        select();
        await("the handshake", [] { return slots().performedHandshake(); });
    }
};

}  // namespace

TEST_P(SlotInTheApp, IsPlayedAndLeft) {
    play();
    save("slot");
    const double coins = balance(), before = xp();
    rules->forceScreen({"A K Q J T", "A K Q J T", "A K Q J T", "A K Q J T"});
    screen.tap("spin");
    awaitSight("Good luck!");
    world.run(rt::Ms{2000});
    save("slot-spun");
    EXPECT_NE(balance(), coins);
    EXPECT_GT(xp(), before);
    app->back();
    EXPECT_TRUE(isIn(GameState::LOBBY));
    EXPECT_FALSE(slots().isActiveSlot());
}

INSTANTIATE_TEST_SUITE_P(Layouts, SlotInTheApp, kit::LAYOUTS, kit::nameOfLayout);
