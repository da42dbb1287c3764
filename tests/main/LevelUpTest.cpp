#include "common/contracts/Game.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Dates.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/player/Balance.hpp"
#include "services/network/CookiesProxy.hpp"

using namespace kelo;

namespace {

struct LevelUp : kit::WholeApp {
    // The player reaches the level outside this app. The app learns of it when it comes back to the foreground.
    void reachLevel(unsigned level) {
        server::Player& player = rules->player();
        player.profile->Level = level;
        player.profile->Xp = rules->specification->Levels[level - 1]->RequiredXp;
        app->deactivate();
        world.loop.sleep(121_s);
        app->activate();
        world.run(4_s);
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, LevelUp, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(LevelUp, IsCelebratedWithWhatItOpensUntilThePlayerHasEnough) {
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesSlots::UPDATE_SLOT_COIN_SIZES, "coin sizes");
    reachLobby();
    lobby().add(witness);
    const double coins = lobby().proxy<BalanceProxy>().balance();
    reachLevel(2);
    EXPECT_TRUE(screen.find("Level 2"));
    EXPECT_TRUE(screen.find("2,000")) << "its bonus";
    screen.tap("DON'T SHOW THIS AGAIN TODAY");
    screen.tap("COLLECT");  // with the tick: before a guest can share, the progress must be saved
    world.run(500_ms);
    EXPECT_FALSE(screen.find("+2,000")) << "nothing flies where nothing is added";
    world.run(3_s);
    EXPECT_EQ(lobby().proxy<BalanceProxy>().balance(), coins) << "the server's figure holds it already";
    awaitSight("PLAY NOW");
    screen.tap("LATER");
    awaitSight("Continue as guest");
    screen.tap("Continue as guest");
    awaitSight("Switched off for today");
    screen.tap("OK");
    world.run(1_s);

    witness->take();
    reachLevel(3);
    EXPECT_FALSE(screen.find("Level 3"));
    EXPECT_FALSE(screen.find("PLAY NOW"));
    EXPECT_EQ(lobby().proxy<BalanceProxy>().balance(), coins) << "nothing waits for a pop-up";
    EXPECT_EQ(witness->take(), "") << "the running game isn't disturbed either";
    world.loop.jumpWallClock(24 * 3600_s);
    reachLevel(5);
    EXPECT_TRUE(screen.find("Level 5"));
    EXPECT_EQ(witness->take(), "coin sizes ");
}

TEST_P(LevelUp, WithoutAPopUpShowsOnlyItsBonus) {
    reachLobby();
    lobby().proxy<CookiesProxy>().writeCookie(CookieKeys::DATE_OF_LEVEL_UP_SUPRESSION,
                                              DateUtils::format("j"));
    auto showsAfterSpin = [&](unsigned level, double bonus, const char* text) {
        auto result = rt::make<GameProgressEventResult>();
        result->NewXp = rules->specification->Levels[level - 1]->RequiredXp;
        result->NewCoins = 100'000;
        result->LevelUpDetails = rt::make<LevelUpDetailsVO>();
        result->LevelUpDetails->NewLevel = level;
        result->LevelUpDetails->BonusCoins = bonus;
        lobby().proxy<BalanceProxy>().updateAfterSpin(rt::nextMoment(), *result);
        lobby().send(NotesGameState::UPDATE_PLAYER_LEVEL_PROGRESS_AFTER_SPIN, result);
        world.run(500_ms);
        return screen.find(text) != nullptr;
    };
    EXPECT_TRUE(showsAfterSpin(2, 50'000, "+500"));
    EXPECT_FALSE(showsAfterSpin(3, 0, "+0"));
}
