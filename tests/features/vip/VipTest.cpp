#include "common/errors/JollyreelErrors.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Dates.hpp"
#include "features/vip/VipOverlayState.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/Balance.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "services/network/CookiesProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

class Vip : public kit::WholeApp {
protected:
    VipProxy& vip() { return lobby().proxy<VipProxy>(); }
    server::Player& player() { return rules->player(); }
    void reload() {
        lobby().bind<LoadVipDataCommand>(rt::Note<>{"load"});
        lobby().send(rt::Note<>{"load"});
        world.run(500_ms);
    }
    void openLobby() {  // without the hint for new players
        reachLobby();
        lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);
    }
    void tap(std::string_view what) {
        screen.tap(what);
        world.run(1_s);
    }
    void listen() {
        witness
            ->hear(NotesVip::PLAYER_NEW_VIP_TIER,
                   [](auto& profile) { return std::string(profile->tierName); })
            .hear(NotesPlusMode::PLUS_MODE_ENABLED, "plus")
            .hear(NotesPlusMode::PLUS_MODE_DISABLED, "over")
            .hear(NotesPlusMode::SHOW_PLUS_MODE_FIVE_MINS_REMAINING_GROWL, "five")
            .hear(NotesShowSlotsOverlay::SHOW_RUNNING_OUT_OF_PLUS_MODE_OVERLAY, "soon")
            .hear(NotesShowSlotsOverlay::SHOW_PLUS_MODE_ENDED_OVERLAY, "ended");
        lobby().add(witness);
    }
    rt::Ref<kit::Witness> witness = rt::make<kit::Witness>();
};
INSTANTIATE_TEST_SUITE_P(Phone, Vip, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

}  // namespace

TEST_P(Vip, ATierIsWhatThePointsAreWorth) {
    reachLobby();
    listen();
    EXPECT_EQ(vip().vipTierModels().size(), 9u);
    EXPECT_EQ(vip().vipProfile()->tierName, "BRONZE");
    EXPECT_EQ(vip().multiplier(PlusModeBenefitType::HOURLY_BONUS), 1);
    EXPECT_EQ(vip().getTierByVipPoints(499)->tierName, "SILVER");
    EXPECT_EQ(vip().getTierByVipPoints(500)->tierName, "GOLD");
    EXPECT_EQ(vip().getTierByVipPoints(1e9)->tierName, "ROYAL");

    player().vipPoints = 500;
    reload();
    EXPECT_EQ(witness->take(), "GOLD ");
    EXPECT_EQ(vip().multiplier(PlusModeBenefitType::COIN_PURCHASES), 1.25);
    save("gold");
}

TEST_P(Vip, PlusModeEndsOnTimeAndIsToldOnce) {
    constexpr rt::Ms MINUTE = 60_s;
    reachLobby();
    listen();
    player().plusUntil = {rt::wallMs() + 8 * MINUTE};
    reload();
    EXPECT_EQ(witness->take(), "plus soon ");
    EXPECT_EQ(vip().plusModeTimeRemainingAsString(), "7 MINS LEFT OF VIP");
    EXPECT_EQ(vip().multiplier(PlusModeBenefitType::DAILY_BONUS), 1.5);
    save("plus");
    reload();
    EXPECT_EQ(witness->take(), "");
    world.loop.jumpWallClock(-3600_s);
    world.run(4 * MINUTE);
    EXPECT_EQ(witness->take(), "five ");
    world.run(4 * MINUTE);
    EXPECT_EQ(witness->take(), "ended over ");
    EXPECT_FALSE(vip().plusModeEnabled());
    EXPECT_TRUE(screen.find("YOUR PLUS HAS FINISHED"));  // in the place of the countdown
}

TEST_P(Vip, PlusModeArrivesAfterAGap) {
    reachLobby();
    player().plusUntil = {rt::wallMs() + 3600_s};
    world.server.refuse("/content/tier", 4);
    reload();
    world.run(60_s);
    EXPECT_TRUE(vip().plusModeEnabled());
}

TEST_P(Vip, GameControlWritesTheEndOfPlusModeAsAText) {
    reachLobby();
    const std::string end = DateUtils::createISO8601Date({rt::wallMs() + 90_s});
    vip().setVipData(
        readVipData(R"({"vip_profile": {"tier_id": 1}, "vip_plus_expires_on": ")" + end + "\"}", true));
    EXPECT_EQ(vip().plusModeTimeRemainingAsString(), "1 MIN LEFT OF VIP");
}

TEST_P(Vip, TheTabOpensThreePagesOfWhatTiersAreWorth) {
    openLobby();
    player().vipPoints = 700;
    reload();
    tap("vip");
    EXPECT_TRUE(screen.find("800 points"));
    tap("BENEFITS");
    EXPECT_FALSE(screen.find("800 points"));
    for (const char* closes : {"help 2", "CHIP PACKAGES"}) {
        tap("help 2");
        EXPECT_TRUE(screen.find("A bigger daily bonus."));
        tap(closes);
        EXPECT_FALSE(screen.find("A bigger daily bonus.")) << closes;
    }
    tap("FAQ");
    EXPECT_TRUE(screen.find("Scroll for more"));
    screen.tap(rt::Point{4, app->device.size.height - 4});  // beside the panel
    world.run(1_s);
    EXPECT_FALSE(screen.find("FAQ"));

    tap("vip");
    lobby().send(NotesApplication::NON_FATAL_ERROR,
                 JollyreelErrors::PROFILE_NOT_UPDATED_AFTER_PURCHASE.raise());
    world.run(1_s);
    EXPECT_FALSE(screen.find("FAQ")) << "an error doesn't wait behind it";
    EXPECT_TRUE(lobby().proxy<OverlayProxy>().isShowingOverlay());
}

TEST_P(Vip, AnOvertakenAnswerIsNoNews) {
    reachLobby();
    world.server.delay("/content/tier/", 5_s);
    reload();
    player().vipPoints = 500;
    reload();
    world.run(5_s);
    EXPECT_EQ(vip().vipProfile()->tierName, "GOLD");
}

TEST_P(Vip, AFailedReloadTakesNothingAway) {
    reachLobby();
    player().vipPoints = 500;
    player().plusUntil = {rt::wallMs() + 5 * 86400_s};
    reload();
    world.server.refuse("/content/tier/", 4);
    reload();
    world.run(20_s);
    EXPECT_EQ(vip().vipProfile()->tierName, "GOLD");
    EXPECT_TRUE(vip().plusModeEnabled());
}

TEST_P(Vip, ComesSoonAfterALoginThatLackedIt) {
    reachLobby();
    world.server.refuse("/content/tier/", 4);
    lobby().send(NotesGuest::GUEST_RESTART);
    awaitScreen(GameState::LOGIN);
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(vip().vipProfile(), VipProfile::MISSING);
    world.run(32_s);
    EXPECT_EQ(vip().vipProfile()->tierName, "BRONZE");
}

TEST_P(Vip, ANewTierLeadsToItsBenefitsAndTheStoreTakesThePlaceOfBoth) {
    reachLobby();
    witness->hear(NotesPayment::OPEN_PAYMENT_OFFERS, [](auto&) { return std::string("store"); });
    lobby().add(witness);
    lobby().send(NotesVip::SHOW_VIP_OVERLAY, rt::make<VipOverlayVO>(VipOverlayState::NEW_TIER_STATE));
    awaitSight("VIEW MY BENEFITS");
    EXPECT_FALSE(screen.find("FAQ"));
    screen.tap("VIEW MY BENEFITS");
    world.run(300_ms);
    EXPECT_TRUE(screen.find("FAQ"));
    EXPECT_TRUE(screen.find("help 1"));
    screen.tap("buy");
    world.run(1_s);
    EXPECT_EQ(witness->take(), "store ");
    EXPECT_FALSE(screen.find("help 1"));
}

TEST(TierProgress, StaysWithinItsBar) {
    auto tier = [](unsigned points) {
        auto tier = rt::make<VipTierModel>();
        tier->qtp = points;
        return tier;
    };
    constexpr struct {
        unsigned from, to;
        double points, part, left;
    } CASES[] = {{100, 500, 200, 0.25, 300},
                 {100, 500, 100, 0, 400},
                 {100, 500, 40, 0, 460},
                 {100, 500, 900, 1, 0},
                 {100, 100, 100, 1, 0}};
    for (const auto& [from, to, points, part, left] : CASES) {
        const TierProgress progress = progressBetween(*tier(from), *tier(to), points);
        EXPECT_EQ(progress.part, part) << points;
        EXPECT_EQ(progress.pointsLeft, left) << points;
    }
}

// The operator has given the presents before the player signs in.
TEST_P(Vip, PresentsAreListedAndTheirCoinsWaitForTheirFlight) {
    reachLobby();
    const double before = lobby().proxy<BalanceProxy>().balance();
    server::give(*rules, player(), "coins", 250'000, "Happy anniversary!");
    server::give(*rules, player(), "chips", 100'000, "Weekend present");
    server::give(*rules, player(), "vippoints", 600, "Welcome to a new tier");
    server::give(*rules, player(), "gameskin|dragonbakery", 1, "Try this one");
    lobby().send(NotesGuest::GUEST_LOGOUT);
    awaitScreen(GameState::LOGIN);
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(lobby().proxy<BalanceProxy>().balance(), before) << "the presents are still to come";
    awaitSight("Happy anniversary!");
    save("present-chips");
    EXPECT_TRUE(screen.find("Weekend present"));
    EXPECT_TRUE(screen.find("3,500"));
    EXPECT_EQ(lobby().proxy<BalanceProxy>().balance(), before);
    screen.tap("COLLECT");
    awaitSight("Welcome to a new tier");
    save("present-points");
    EXPECT_EQ(lobby().proxy<BalanceProxy>().balance(), before + 350'000);
    screen.tap("COLLECT");
    awaitSight("We have unlocked Dragon Bakery for you");
    save("present-slot");
    screen.tap("close");
    awaitSight("VIEW MY BENEFITS");
    save("new-tier");
}

TEST_P(Vip, ThePlusMarkTellsHowLongItLastsAndItsOfferLeadsToTheStore) {
    constexpr rt::Ms DAY = 86400_s;
    openLobby();
    witness->hear(NotesPayment::OPEN_PAYMENT_OFFERS, [](auto&) { return std::string("store"); });
    lobby().add(witness);
    player().plusUntil = {rt::wallMs() + 5.5 * DAY};
    reload();
    for (int tap = 0; tap < 2; ++tap) screen.tap("plus");
    awaitSight("6 DAYS LEFT OF VIP");
    save("plus-growl");
    screen.tap("plus");
    world.run(500_ms);
    EXPECT_FALSE(screen.find("6 DAYS LEFT OF VIP"));

    player().plusUntil = {};
    reload();
    awaitSight("YOUR PLUS HAS FINISHED");
    save("plus-finished");
    screen.tap("TELL ME MORE");
    awaitSight("Seven whole days");
    screen.tap("get plus");
    awaitSight("coins_small");
    EXPECT_EQ(witness->take(), "store ");
    EXPECT_FALSE(screen.find("Seven whole days"));
}

TEST_P(Vip, OffersPromiseNoPlusAfterItsEnd) {
    const auto promised = [] {
        return double(lobby().proxy<PaymentsProxy>().coinOffer()->options()[0]->tierTotalQuantity);
    };
    reachLobby();
    const double usual = promised();
    player().plusUntil = {std::floor(rt::wallMs() / 1_s) * 1_s + 10'999_ms};  // late in its second
    reload();
    lobby().send(NotesPayment::REFRESH_PAYMENT_OFFERS);
    world.run(2_s);
    EXPECT_GT(promised(), usual);
    world.run(15_s);
    EXPECT_EQ(promised(), usual);
}

TEST_P(Vip, PlusModeIsOfferedOnTheFirstReturnAndWithTheTenthLevel) {
    constexpr rt::Ms DAY = 86400_s;
    reachLobby();
    witness->hear(NotesShowSlotsOverlay::SHOW_PLUS_MODE_INFO_OVERLAY, "info")
        .hear(NotesShowSlotsOverlay::SHOW_PLUS_MODE_BOOST_BENEFITS_OVERLAY, "boost")
        .hear(NotesShowSlotsOverlay::SHOW_PLUS_MODE_MULTIPLIER_REMINDER_OVERLAY, "reminder")
        .hear(NotesShowSlotsOverlay::SHOW_RUNNING_OUT_OF_PLUS_MODE_OVERLAY, "soon")
        .hear(NotesStartup::NEXT_STARTUP_ITEM, "next");
    lobby().add(witness);
    const LevelUpModel levelUp{{.currentLevel = 9}, {.currentLevel = 10}};
    const struct {
        int level, purchases, daysSince, sessions;
        double daysOfPlus;
        bool isLevelUp;
        const char* shown;
    } CASES[] = {
        {9, 0, 0, 0, 0, false, ""},
        {12, 0, 0, 3, 0, false, ""},
        {12, 0, 0, 6, 0, false, "info "},
        {3, 1, 30, 2, 0, false, "boost "},
        {3, 1, 6, 2, 0, false, ""},
        {10, 0, 0, 3, 0, true, "info "},
        {11, 0, 0, 0, 0, true, ""},
        {10, 0, 0, 0, 2.5, true, ""},
        {12, 0, 0, 0, 4.5, false, "reminder "},
        {12, 0, 0, 0, 0.5, false, "soon "},
        {12, 0, 0, 0, 0.5, false, ""},  // has already been shown
    };
    PlayerProfile& profile = *lobby().proxy<PlayerProfileProxy>().playerProfile();
    for (const auto& it : CASES) {
        profile.Level = it.level;
        profile.NumberOfGameDeposits = it.purchases;
        profile.LastGameDeposit = {rt::wallMs() - it.daysSince * DAY - 1_s};
        vip().vipProfile()->vipPlusExpiresOn =
            it.daysOfPlus ? Date{rt::wallMs() + it.daysOfPlus * DAY} : Date();
        lobby().proxy<CookiesProxy>().writeCookieAsJSON(CookieKeys::SESSIONS_SINCE_PLUS_MODE_INFO,
                                                        it.sessions);
        lobby().send(NotesPlusMode::TRIGGER_PLUS_POPUP, it.isLevelUp ? std::any(levelUp) : std::any());
        EXPECT_EQ(witness->take(), it.shown) << it.level << ", " << it.sessions << ", " << it.daysOfPlus;
    }

    // The same as one of the startup items.
    for (const auto& [days, shown] : {std::pair{5.5, "reminder "},
                                      {3.5, "next "},
                                      {2.5, "reminder "},
                                      {0.5, "soon "},
                                      {0.003, "next "},
                                      {0., "next "}}) {
        vip().vipProfile()->vipPlusExpiresOn = {rt::wallMs() + days * DAY};
        lobby().send(NotesPlusMode::CHECK_STARTUP_DAYS_REMAINING);
        EXPECT_EQ(witness->take(), shown) << days;
    }
}
