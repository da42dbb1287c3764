#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/achievements/BadgeGrowl.hpp"
#include "features/slot/SlotTranslation.hpp"
#include "kit/WholeApp.hpp"
#include "model/awards/Achievements.hpp"
#include "model/machines/Slots.hpp"
#include "model/player/Balance.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/LevelProgress.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "texture_ids.hpp"

using namespace kelo;

namespace {

constexpr const char* INVITATION = "Share 5,000 free chips with the first 5 friends";

struct AchievementsTest : kit::WholeApp {
    static void count(const std::vector<int>& counts) {
        lobby().send(NotesAchievements::UPDATE_ACHIEVEMENTS, counts);
    }
    static void reachLevel(unsigned level) {
        const auto reached = lobby().proxy<MobileGameSpecificationProxy>().getLevel(level);
        lobby().proxy<LevelProgressProxy>().updatePlayerLevelProgress(
            {.currentLevel = level, .coinBonus = reached->BonusCoins, .currentXp = reached->RequiredXp});
    }
    static double balance() { return lobby().proxy<BalanceProxy>().balance(); }
    void turnPage() {
        screen.tap("next");
        world.run(FRAME);  // then it has turned
    }
};

struct BadgeToast : kit::ViewTest {
    rt::Pixels lookAfter(unsigned laterSteps) {
        auto definition = rt::make<AchievementVO>();
        definition->BonusCount = 3;
        auto badge = rt::make<AchievementModel>(definition, 1);
        auto toast = screen.root().add(rt::make<BadgeProgressGrowl>(*assets, badge, PictureSource(), false));
        badge->timesAchieved += laterSteps;
        world.run(2_s);
        save("badge-toast");
        rt::Pixels look = screen.stage->picture();
        toast->close();
        return look;
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, AchievementsTest, kit::LAYOUTS, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(Layouts, BadgeToast, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(AchievementsTest, EachStepTowardsABadgeIsToldOnce) {
    constexpr const char* TOAST = "New badge star!";
    reachLobby();
    for (int times : {1, 3}) {
        count({times});
        awaitSight(TOAST);
        world.run(6_s);
        EXPECT_FALSE(screen.find(TOAST));
        count({times});
        count({0});
        world.run(1_s);
        EXPECT_FALSE(screen.find(TOAST)) << "nothing new";
    }
    count({4});
    world.run(1_s);
    EXPECT_FALSE(screen.find(TOAST)) << "it was won before";
    const auto& achievements = *lobby().proxy<AchievementsProxy>().achievementsMap();
    EXPECT_EQ(achievements.getTotalBadgesUnlockedForSlot("canyonrush"), 1u);
}

TEST_P(AchievementsTest, ATrophyShowsItsCoinsWhenItGoes) {
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    reachLevel(5);
    rules->player("Slots|Facebook|1001").profile->Level = 5;
    awaitSight("ACCEPT");
    screen.tap("ACCEPT");
    world.run(4_s);
    const double coins = rules->player("Slots|Facebook|1001").profile->Coins, bonus = 100'000;
    EXPECT_EQ(balance(), coins - bonus) << "the gifts have come";
    // The pop-ups of the new level come first.
    for (int others = 0; others < 5 && !screen.find("BUDDY!"); ++others) {
        screen.tap(screen.find("LATER") ? "LATER" : "close");
        world.run(2_s);
    }
    ASSERT_TRUE(screen.find("BUDDY!"));
    EXPECT_TRUE(screen.find(INVITATION));
    save("trophy-unlocked");
    EXPECT_EQ(balance(), coins - bonus);
    isPhone ? app->back() : screen.tap("close");
    world.run(1_s);
    EXPECT_EQ(balance(), coins);
    EXPECT_FALSE(screen.find("BUDDY!"));
}

TEST_P(AchievementsTest, AMachineHasWordsOfItsOwnForItsTrophy) {
    auto award = rt::make<AchievementVO>();
    award->IsTrophy = true;
    award->AchievementType = "Herd";
    award->GameSkin = "canyonrush";
    award->BonusCount = 3;
    const auto trophy = rt::make<AchievementModel>(award, 3u);
    auto win = [&](const char* title, const char* message) {
        lobby().send(NotesShowSlotsOverlay::SHOW_TROPHY_UNLOCKED_OVERLAY, trophy);
        awaitSight(title);
        EXPECT_TRUE(screen.find(message)) << title;
        screen.tap("OK");
        world.run(1_s);
    };
    reachLobby();
    win("WELL DONE!", "You have won the Herd trophy!");
    world.server.on("/slots/canyonrush.txt", [](auto&) {
        return kit::FakeServer::Answer{
            .body = R"({"Herd.unlocked.title": "Run!", "Herd.unlocked.desc": "{goal} bulls!"})"};
    });
    lobby().proxy<TranslationLoadManager>().loadSlotTranslations("canyonrush");
    world.run(1_s);
    win("RUN!", "3 bulls!");
}

TEST_P(AchievementsTest, ATrophysCoinsFlyAfterItsButton) {
    constexpr double BONUS = 100'000;
    reachLobby();
    reachLevel(5);
    lobby().proxy<OverlayProxy>().closeAll();  // of the new level
    const double coins = balance();
    count({0, 0, 0, 1});
    awaitSight("FIRST STEP!");
    EXPECT_FALSE(screen.find(INVITATION)) << "a guest can't share";
    EXPECT_EQ(balance(), coins - BONUS);
    screen.tap("OK");
    world.run(500_ms);
    save("trophy-coins");
    EXPECT_TRUE(screen.find("+1,000"));
    EXPECT_EQ(balance(), coins - BONUS) << "they are on their way";
    world.run(1_s);
    EXPECT_EQ(balance(), coins);
}

TEST_P(AchievementsTest, TheLastOnesAreKept) {
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    rules->player("Slots|Facebook|1001").profile->Custom = R"({"MostRecentAchievements":[3,1,99,4]})";
    endApp();
    world.run(1_s);
    start();
    awaitScreen(GameState::LOBBY);
    count({3, 0, 0, 0, 0, 0, 0, 20});
    std::string seen;
    const RecentAchievementsModel& recent = lobby().proxy<AchievementsProxy>().recentAchievements;
    for (const auto* list : {&recent.trophies, &recent.badges})
        for (const auto& achievement : *list) seen += achievement->id() + " ";
    EXPECT_EQ(seen, "Socialite Gifter FirstStep CanyonFreeSpins CanyonBigWins ");
}

TEST_P(AchievementsTest, AllCanBeLookedThroughFromTheLobby) {
    reachLobby();
    count({1});
    world.run(6_s);
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
    screen.tap(TextureId::SB_ICON_TROPHIES);
    awaitSight("0/14");
    screen.tap("Buddy");
    awaitSight("Accept two gifts from friends.");
    save("trophies-detail");
    EXPECT_TRUE(screen.find("0/2"));
    EXPECT_TRUE(screen.find("1,000"));
    screen.tap("badges");
    const std::string count = std::to_string(server::MACHINES.size()), machines = "/" + count + " Slots";
    awaitSight("1" + machines);
    screen.tap("previous");
    awaitSight(count + machines);
    screen.tap("next");
    awaitSight("1" + machines);
    const auto turnTo = [&](std::initializer_list<const char*> sights) {
        const auto isThere = [&](const char* sight) { return bool(screen.find(sight)); };
        for (std::size_t page = 0; page < server::MACHINES.size(); ++page)
            if (!std::ranges::all_of(sights, isThere)) turnPage();
        EXPECT_TRUE(std::ranges::all_of(sights, isThere)) << *sights.begin();
    };
    turnTo({"CanyonFreeSpins", "0/16"});
    screen.tap("CanyonFreeSpins");
    awaitSight("CANYONFREESPINS");  // the server sends no text for it here
    save("badges-detail");
    turnTo({"Coming soon"});
    EXPECT_FALSE(screen.find("CANYONFREESPINS"));
    EXPECT_FALSE(screen.find("PLAY THIS SLOT") || screen.find("Tap a badge"));
    turnTo({"PLAY THIS SLOT", "0/4"});
    screen.tap("PLAY THIS SLOT");
    awaitSight("DOWNLOAD");
}

TEST_P(AchievementsTest, LeadToAMachineThatThePlayerWasGiven) {
    reachLobby();
    auto& machines = lobby().proxy<SlotsProxy>();
    machines.giftedSlotIds.push_back("dragonbakery");
    lobby().send(NotesShowSlotsOverlay::SHOW_ACHIEVEMENTS_OVERLAY, AchievementType::BADGE);
    awaitSight("next");
    for (const auto& machine : machines.slots()) {
        if (machine->id() == "dragonbakery") break;
        turnPage();
    }
    EXPECT_TRUE(screen.find("PLAY THIS SLOT"));
}

TEST_P(BadgeToast, LightsUpTheStarOfItsOwnStep) {
    EXPECT_EQ(lookAfter(0).bytes, lookAfter(1).bytes) << "others followed while it waited";
}

// Badges of machines that this lobby doesn't have are left out. Awards that can no longer be won are only shown to
// players who have won them.
TEST(AchievementsMapTest, ShowsWhatCanBeWon) {
    kit::World world;
    auto award = [](const char* id, unsigned index, unsigned count, bool isOver, bool isHidden = false) {
        auto definition = rt::make<AchievementVO>();
        definition->AchievementType = id;
        definition->Index = index;
        definition->IsTrophy = true;
        definition->BonusCount = 5e9;  // doesn't fit into 32 bits
        definition->AchievementCategorySort = 10 - index;
        definition->IsHidden = isHidden;
        if (isOver) definition->AchievableFrom = Date{0_ms}, definition->AchievableTo = Date{1_ms};
        if (count) definition->BonusCount = count;
        return rt::make<AchievementModel>(definition, count);
    };
    AchievementsMap& map = *rt::make<AchievementsMap>(
        Achievements{award("open", 0, 0, false), award("missed", 1, 0, true), award("won", 2, 1, true),
                     award("hidden", 3, 1, false, true)});
    std::string seen;
    for (const auto& trophy : map.getTrophies()) seen += trophy->id() + " ";
    EXPECT_EQ(seen, "won open ");
    const auto progress = map.updateUnlockProgress({2'000'000'000});
    EXPECT_TRUE(progress.freshlyUnlockedAchievements.empty());
    EXPECT_EQ(progress.progressedAchievements.size(), 1u);
}
