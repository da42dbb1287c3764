#include "common/notes/LobbyNotes.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "SlotInTheApp.hpp"
#include "texture_ids.hpp"

using namespace kelo;

namespace {

struct BackKey : SlotInTheApp {
    BackKey() : SlotInTheApp("canyonrush") {}

    void winLevel() {  // with a big win, for whose coins the level's pop-up waits
        player().Xp = rules->specification->Levels[player().Level]->RequiredXp - 1;
        rules->forceScreen({"P1 W W W P1", "A K Q J T", "A K Q J T", "A K Q J T"});
        screen.tap("spin");
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, BackKey, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(BackKey, TakesOneStepAfterTheOtherAndEndsTheApp) {
    int announcements = 0;  // that the next press leaves the app
    world.native.tools->on("toast", [&](const rt::Value&) { ++announcements; });
    reachLogin();
    screen.tap("FACEBOOK");
    awaitSight("ACCEPT");
    lobby().proxy<OverlayProxy>().closeAll();
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
    world.run(1_s);

    const struct {
        std::function<void()> open;
        const char* closed;
        GameState stays;
    } CASES[] = {{[&] { screen.tap(TextureId::SB_ICON_LEADERBOARD); }, "world", GameState::LOBBY},
                 {[&] { screen.tap(TextureId::SB_ICON_GIFTING); }, "ASK FOR CHIPS", GameState::LOBBY},
                 {[&] {
                      play();
                      screen.tap("paytable");
                  },
                  "close paytable", GameState::PLAYING_SLOT},
                 {[&] { winLevel(); }, "reels", GameState::LOBBY}};
    for (const auto& [open, closed, stays] : CASES) {
        open();
        world.run(3_s);
        EXPECT_TRUE(screen.find(closed)) << closed;
        app->back();
        world.run(2_s);
        EXPECT_FALSE(screen.find(closed)) << closed;
        EXPECT_TRUE(isIn(stays)) << closed;
    }
    EXPECT_TRUE(screen.find("COLLECT")) << "the level's pop-up waits for the player";
    EXPECT_EQ(announcements, 0);
    lobby().proxy<OverlayProxy>().closeAll();
    world.run(1_s);
    bool hasEnded = false;
    app->sigExiting.add(app.get(), [&] { hasEnded = true; });
    app->back();
    EXPECT_EQ(announcements, 1);
    EXPECT_FALSE(hasEnded);
    app->back();
    EXPECT_TRUE(hasEnded);
}
