#include <functional>

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "kit/Witness.hpp"
#include "kit/World.hpp"
#include "model/player/Balance.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/Register.hpp"

using namespace kelo;
using rt::make;

namespace {

// Takes the bonus of a new level without telling the player, as the app does when these messages are switched off.
struct Suppressor : rt::Mediator {
    Suppressor() : Mediator("suppressor") {
        on(NotesGameState::PLAYER_HAS_LEVELLED_UP, &Suppressor::release);
    }
    void release() { core().proxy<BalanceProxy>().takeLevelBonus(); }
};

// A player of level 4 with 4800 XP. Levels begin at 4000, 5000 and 7000 XP; 6 is the last.
struct LevelAndBalanceTest : testing::Test {
    LevelAndBalanceTest() {
        auto coins = [](double balance) { return std::to_string(int(balance)); };
        auto level = [](const PlayerLevelProgressModel& level) { return std::to_string(level.currentLevel); };
        witness
            ->hear(NotesBalance::BALANCE_UPDATED, [=](double balance) { return "balance " + coins(balance); })
            .hear(NotesBalance::BALANCE_FETCHED, [=](double balance) { return "fetched " + coins(balance); })
            .hear(NotesGameState::LEVEL_PROGRESS_UPDATED,
                  [=](auto& progress) { return "xp " + level(progress); })
            .hear(NotesGameState::PLAYER_HAS_LEVELLED_UP,
                  [=](auto& levels) { return "up " + level(levels.oldLevel) + "-" + level(levels.newLevel); })
            .hear(NotesGameState::PLAYER_LEVEL_PROGRESS_OUT_OF_SYNC, "differs");
        core.add(witness);
        core.add(make<PlayerProfileProxy>());
        core.add(make<MobileGameSpecificationProxy>());
        core.add(make<LevelProgressProxy>());
        core.add(make<BalanceProxy>());
        registerModel(core);

        auto specification = make<GameSpecificationVO>();
        for (auto [level, xp] : {std::pair{4, 4000.}, {5, 5000.}, {6, 7000.}}) {
            auto record = make<LevelVO>();
            record->Level = unsigned(level);
            record->RequiredXp = xp;
            specification->Levels.push_back(record);
        }
        core.proxy<MobileGameSpecificationProxy>().setGameSpecification(specification);
        reload(4, 4800, 1000);
        witness->take();
    }
    void reload(unsigned level, double xp, double coins) {
        auto result = make<SlotsPlayerProfileResult>();
        auto profile = make<SlotsPlayerProfile>();
        profile->Level = level;
        profile->Xp = xp;
        profile->Coins = coins;
        result->Profile = profile;
        core.proxy<PlayerProfileProxy>().requested = rt::nextMoment();
        core.proxy<PlayerProfileProxy>().setPlayerProfileResult(result);
        core.bind<MobileInitPlayerLevelCommand>(RELOADED);
        core.send(RELOADED);
    }
    void spin(double xp, double coins, unsigned newLevel = 0, double bonus = 0) {
        auto result = make<GameProgressEventResult>();
        result->NewXp = xp;
        result->NewCoins = coins;
        if (newLevel) {
            result->LevelUpDetails = make<LevelUpDetailsVO>();
            result->LevelUpDetails->NewLevel = newLevel;
            result->LevelUpDetails->BonusCoins = bonus;
        }
        balance().updateAfterSpin(rt::nextMoment(), *result);
        core.send(NotesGameState::UPDATE_PLAYER_LEVEL_PROGRESS_AFTER_SPIN, result);
    }
    BalanceProxy& balance() { return core.proxy<BalanceProxy>(); }

    static constexpr rt::Note<> RELOADED{"reloaded"};
    kit::World world;
    rt::Core& core = rt::Core::get("lobby");
    Ref<kit::Witness> witness = make<kit::Witness>();
};

}  // namespace

TEST_F(LevelAndBalanceTest, ABalanceNeverFallsBelowNothing) {
    struct Case {
        rt::Note<double> note;
        double amount;
        const char *heard, *error = "";
    };
    const double none = std::nan("");
    for (auto [note, amount, heard, error] :
         {Case{NotesBalance::UPDATE_BALANCE, 1000, ""},
          {NotesBalance::ADD_TO_BALANCE, 0, ""},
          {NotesBalance::ADD_TO_BALANCE, 500, "balance 1500 "},
          {NotesBalance::SUBTRACT_FROM_BALANCE, 2000, "balance 0 "},
          {NotesBalance::UPDATE_BALANCE, 70, "balance 70 "},
          {NotesBalance::ADD_TO_BALANCE, -5, "", "Refusing to add a negative value (-5) from the Balance"},
          {NotesBalance::UPDATE_BALANCE, none, "", "No balance supplied in Notificaiton Body"},
          {NotesBalance::SUBTRACT_FROM_BALANCE, none, "", "No coins supplied in Notificaiton Body"}}) {
        std::string thrown;
        try {
            core.send(note, amount);
        } catch (const rt::Error& fault) { thrown = fault.what(); }
        EXPECT_EQ(thrown, error);
        EXPECT_EQ(witness->take(), heard) << note.name << " " << amount;
    }
    EXPECT_TRUE(balance().canAffordWager(70));
    EXPECT_FALSE(balance().canAffordWager(71));
    core.send(NotesBalance::FETCH_BALANCE);
    EXPECT_EQ(witness->take(), "fetched 70 ");
}

TEST_F(LevelAndBalanceTest, APromisedAwardComesAfterItsDelay) {
    core.send(NotesBalance::AWARD_PLAYER_BALANCE_AFTER_DELAY, {.value = 5000, .delay = 2_s});
    world.run(1.9_s);
    EXPECT_EQ(witness->take(), "");
    world.run(0.2_s);
    EXPECT_EQ(witness->take(), "balance 6000 ");
}

// The player has 1300 coins, but an award of 300 of them has not been shown yet. Whatever happens meanwhile, the
// award is shown once.
TEST_F(LevelAndBalanceTest, WithheldCoinsAreShownOnce) {
    using Award = Ref<WithheldCoins>;
    struct Case {
        const char* name;
        std::function<void(LevelAndBalanceTest&, Award&)> meanwhile;
        const char* heard;
    };
    for (const Case& test : {
             Case{"nothing", [](auto&, auto&) {}, "balance 1300 "},
             Case{"closed twice", [](auto&, Award&award) { award->close(); }, "balance 1300 "},
             Case{"a spin", [](auto&test, auto&) { test.spin(4800, 1250); }, "balance 950 balance 1250 "},
             Case{"a newer balance",
                  [](auto&test, auto&) { test.core.send(NotesBalance::UPDATE_BALANCE, 1300); },
                  "balance 1300 "},
             Case{"another award", [](auto&test, auto&) { test.balance().addLater(50); },
                  "balance 1050 balance 1350 "},
             Case{"a promise that the server's balance holds",
                  [](auto&test, auto&) {
                      test.core.send(NotesBalance::AWARD_PLAYER_BALANCE_AFTER_DELAY,
                                     {.value = 50, .delay = 2_s});
                      test.core.send(NotesBalance::UPDATE_BALANCE, 1350);
                      test.world.run(3_s);
                  },
                  "balance 1050 balance 1350 "},
             Case{"a logout",
                  [](auto&test, auto&) {
                      test.core.template bind<ResetLevelProgressCommand>(RELOADED);
                      test.core.send(RELOADED);
                  },
                  ""},
         }) {
        reload(4, 4800, 1000);
        witness->take();
        Award award = balance().takeAnswer(rt::nextMoment(), 1300, 300);
        EXPECT_EQ(witness->take(), "") << test.name;
        test.meanwhile(*this, award);
        award = nullptr;
        EXPECT_EQ(witness->take(), test.heard) << test.name;
    }
}

TEST_F(LevelAndBalanceTest, ASpinBringsXpAndLevels) {
    struct Case {
        double xp;
        unsigned newLevel;
        const char* heard;
    };
    for (auto [xp, newLevel, heard] : {Case{4800, 0, ""},
                                       {4900, 0, "xp 4 "},
                                       {5200, 5, "xp 5 up 4-5 "},
                                       {9000, 6, "xp 6 up 5-6 "},
                                       {1e9, 0, "xp 6 "}}) {
        spin(xp, 1000, newLevel);
        EXPECT_EQ(witness->take(), heard) << xp;
    }
    EXPECT_TRUE(core.proxy<LevelProgressProxy>().levelProgress()->hasReachedLevelCap());
    spin(1e9, 1000, 7);
    EXPECT_EQ(witness->take(), "up 6-7 ") << "though the game specification doesn't know it";
}

TEST_F(LevelAndBalanceTest, TheSpecificationAnswersByLevel) {
    auto& specification = core.proxy<MobileGameSpecificationProxy>();
    EXPECT_EQ(specification.getNextLevelOrNull(specification.getLevel(4))->Level, 5);
    EXPECT_FALSE(specification.getNextLevelOrNull(specification.getLevel(6)));
    EXPECT_EQ(specification.getAppLovinSpecification()->AppLovinLevel, 100) << "without one of its own";
}

TEST_F(LevelAndBalanceTest, PlayersKeepALevelThatIsNoLongerInTheTable) {
    reload(9, 9000, 300);
    EXPECT_EQ(witness->take(), "xp 9 up 4-9 balance 300 ");
    EXPECT_TRUE(core.proxy<LevelProgressProxy>().levelProgress()->hasReachedLevelCap());
    reload(2, 3000, 300);
    spin(3010, 300);
    EXPECT_EQ(core.proxy<LevelProgressProxy>().levelProgress()->currentLevel, 2);
    spin(4920, 300, 4);
    EXPECT_EQ(core.proxy<LevelProgressProxy>().levelProgress()->currentLevel, 4);
    core.proxy<MobileGameSpecificationProxy>().setGameSpecification(make<GameSpecificationVO>());
    reload(5, 5000, 300);
    EXPECT_EQ(core.proxy<LevelProgressProxy>().levelProgress()->currentLevel, 5) << "without any table";
}

TEST_F(LevelAndBalanceTest, OnlyTheServerGivesALevelForXpThatThePlayerHasAlready) {
    reload(4, 5100, 300);
    EXPECT_EQ(witness->take(), "xp 4 balance 300 ");
    EXPECT_EQ(core.proxy<LevelProgressProxy>().levelProgress()->currentXp, 5100);
    EXPECT_FALSE(core.proxy<LevelProgressProxy>().levelProgress()->hasReachedLevelCap());
    spin(5110, 300);
    EXPECT_EQ(witness->take(), "xp 4 ") << "asking the server after each spin would not help";
    spin(5120, 300, 5);
    EXPECT_EQ(witness->take(), "xp 5 up 4-5 ");
    spin(7000, 300);
    EXPECT_EQ(witness->take(), "differs ") << "the answer with the new level was lost";
}

// Whatever happens, the player ends up with the server's balance.
TEST_F(LevelAndBalanceTest, TheBonusOfALevelComesWhenThePlayerIsTold) {
    auto levelUp = [](auto& test) { test.spin(5200, 1500, 5, 500); };
    auto told = [](auto& test) { test.balance().takeLevelBonus(); };
    auto suppressed = [](auto& test) { test.core.add(make<Suppressor>()); };
    struct Case {
        const char* name;
        std::vector<std::function<void(LevelAndBalanceTest&)>> steps;
        const char* heard;
    };
    for (const Case& test : {
             Case{"spin", {levelUp, told}, "xp 5 up 4-5 balance 1500 "},
             Case{"several levels",
                  {[](auto& test) { test.spin(7000, 1900, 6, 700); }, told},
                  "balance 1200 xp 6 up 4-6 balance 1900 "},
             Case{"reload",
                  {[](auto& test) { test.reload(5, 5200, 1500); }, told},
                  "xp 5 up 4-5 balance 1500 "},
             Case{"suppressed", {suppressed, levelUp}, "xp 5 up 4-5 balance 1500 "},
             Case{"suppressed, reload",
                  {suppressed, [](auto& test) { test.reload(5, 5200, 1500); }},
                  "xp 5 up 4-5 balance 1500 "},
             Case{"reload before the player is told",
                  {levelUp, [](auto& test) { test.reload(5, 5200, 1500); }, told},
                  "xp 5 up 4-5 balance 1500 "},
             Case{"next spin before the player is told",
                  {levelUp, [](auto& test) { test.spin(5300, 1400); }, told},
                  "xp 5 up 4-5 balance 900 xp 5 balance 1400 "},
             Case{"the same answer again", {levelUp, told, levelUp}, "xp 5 up 4-5 balance 1500 "},
             Case{"a level that contradicts the level table",
                  {[](auto& test) { test.spin(7100, 1500, 5, 500); },
                   [](auto& test) { test.reload(5, 7100, 1500); }},
                  "differs xp 5 up 4-5 balance 1500 "},
         }) {
        core.proxy<LevelProgressProxy>().reset();
        reload(4, 4800, 1000);
        witness->take();
        for (auto& step : test.steps) step(*this);
        EXPECT_EQ(witness->take(), test.heard) << test.name;
        core.removeMediator("suppressor");
    }
}
