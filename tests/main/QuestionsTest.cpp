#include "common/notes/LobbyNotes.hpp"
#include "kit/WholeApp.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

struct Questions : kit::WholeApp {
    Questions() { world.loop.setFrameRate(1); }  // drawing takes most of the time
    static void reachLevel(unsigned level) {
        const auto reached = lobby().proxy<MobileGameSpecificationProxy>().getLevel(level);
        lobby().proxy<LevelProgressProxy>().updatePlayerLevelProgress(
            {.currentLevel = level, .coinBonus = reached->BonusCoins, .currentXp = reached->RequiredXp});
    }
    void comeBack() {
        app->deactivate();
        app->activate();
        world.run(1_s);
    }
    // What the pop-ups ask, which are closed one after the other.
    std::string takeQuestions() {
        std::string asked;
        auto& overlays = lobby().proxy<OverlayProxy>();
        for (world.run(1_s); overlays.isShowingOverlay(); world.run(1_s)) {
            for (auto [button, question] : {std::pair{"Rate it", "rating "},
                                            {"SHARE EMAIL", "email "},
                                            {"ALLOW", "posts "},
                                            {"Continue as guest", "account "}})
                if (screen.find(button)) asked += question;
            overlays.removeActiveOverlay();
        }
        return asked;
    }
};

// The player reaches a level in a machine, returns to the app some times, and then leaves the machine.
struct Visit {
    int day;
    unsigned level;
    int returns;
    const char* asked;
};
struct Story {  // of one run of the app
    const char* login;
    unsigned level;  // at its start
    std::vector<Visit> visits;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Phone, Questions, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(Questions, AreAskedNowAndThen) {
    for (const Story& story : {Story{"guest",
                                     1,
                                     {{0, 6, 0, ""},
                                      {0, 7, 0, "account "},
                                      {0, 11, 5, ""},
                                      {0, 12, 0, "rating "},
                                      {1, 13, 5, ""},
                                      {1, 14, 0, "account "}}},
                               {"guest", 15, {{0, 15, 4, ""}, {0, 15, 1, "rating "}}},
                               {"guest", 28, {{0, 29, 0, ""}, {0, 30, 0, "rating "}}},
                               {"FACEBOOK",
                                1,
                                {{0, 3, 0, ""},
                                 {0, 4, 0, "email "},
                                 {0, 5, 0, ""},
                                 {1, 14, 0, "rating "},
                                 {1, 15, 0, "posts email "},
                                 {1, 20, 0, ""},
                                 {2, 21, 0, "email "},
                                 {2, 25, 0, "posts "}}}}) {
        if (story.level > 1) {
            rules->player().profile->Level = story.level;
            rules->player().profile->Xp = rules->specification->Levels[story.level - 1]->RequiredXp;
        }
        reachLogin();
        screen.tap(story.login);
        awaitScreen(GameState::LOBBY);
        takeQuestions();
        lobby().proxy<MobileSessionProxy>().slotsPlayedCount = 1;
        lobby().proxy<mvcplugins::PlatformProxy>().currentUser()->permissions = {};
        int today = 0;
        for (const Visit& visit : story.visits) {
            world.loop.jumpWallClock((visit.day - std::exchange(today, visit.day)) * 24 * 3600_s);
            reachLevel(visit.level);
            for (int i = 0; i < visit.returns; ++i) comeBack();
            const std::string asked = takeQuestions();
            lobby().send(NotesSlots::ACTIVE_SLOT_UNLOADED);
            EXPECT_EQ(asked + takeQuestions(), visit.asked) << story.login << " on level " << visit.level;
        }
        endApp();
        world.run(1_s);
    }
}
