#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "kit/Witness.hpp"
#include "model/app/CachedData.hpp"
#include "model/awards/Achievements.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/VipProxy.hpp"
#include "runtime/sound/Sound.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/GpuProxy.hpp"
#include "shell/skin/Splash.hpp"
#include "SlotInTheApp.hpp"

using namespace kelo;

TEST_P(SlotInTheApp, IsPlayedAndLeft) {
    download();
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesActiveSlot::ANSWER_MISSED, "missed");
    lobby().add(witness);
    play();
    save("slot");
    const auto requests = gameRequests();
    rules->forceScreen(LOSING);
    const double before = coins(), wager = 4000;
    screen.tap("spin");
    world.run(500_ms);
    EXPECT_EQ(coins(), before - wager) << "what it brings is shown when the reels rest";
    EXPECT_EQ(xp(), 0);
    world.run(3.5_s);
    save("slot-spun");
    EXPECT_EQ(coins(), player().Coins);
    EXPECT_EQ(xp(), player().Xp);
    EXPECT_GT(xp(), 0);
    app->back();
    EXPECT_TRUE(isIn(GameState::LOBBY));
    EXPECT_FALSE(slots().isActiveSlot());
    world.run(1_s);
    EXPECT_EQ(gameRequests() - requests, 1) << "the answer has told the coins";
    EXPECT_EQ(witness->take(), "");
}

TEST_P(SlotInTheApp, BeginsWithTheStakeThatThePlayerHadThereLast) {
    download();
    auto wager = [&] {
        const double before = coins();
        rules->forceScreen(LOSING);
        screen.tap("spin");
        world.run(4_s);
        return before - coins();
    };
    play();
    screen.tap("more coins");
    EXPECT_EQ(wager(), 8000);
    app->back();
    play();
    EXPECT_EQ(wager(), 8000);
}

TEST_P(SlotInTheApp, OpensBehindTheNewsOfTheLogin) {
    download();
    server::give(*rules, rules->player(), "vippoints", 600, "");
    server::give(*rules, rules->player(), "gameskin|" + slot, 1, "");
    lobby().send(NotesGuest::GUEST_LOGOUT);
    awaitScreen(GameState::LOGIN);
    screen.tap("guest");
    for (const char* button : {"COLLECT", "PLAY NOW"}) {
        awaitSight(button);
        screen.tap(button);
    }
    awaitSight("VIEW MY BENEFITS");
    EXPECT_TRUE(slots().isActiveSlot());
    app->back();
    await("the handshake", [] { return slots().performedHandshake(); });
}

TEST_P(SlotInTheApp, SaysWhatThePresentBetPays) {
    download();
    play();
    auto openPaytable = [&] {
        screen.tap("paytable");
        world.run(1_s);
    };
    openPaytable();
    save("paytable");
    EXPECT_TRUE(screen.find("This is what a bet of 40 pays."));
    EXPECT_TRUE(screen.find("2,000"));
    screen.tap("close paytable");
    screen.tap("more coins");
    openPaytable();
    EXPECT_TRUE(screen.find("4,000"));
}

TEST_P(SlotInTheApp, TellsWhenALowerBetWillDo) {
    download();
    play();
    auto spinWith = [&](double hundredths, const char* told) {
        player().Coins = hundredths;
        lobby().send(NotesBalance::GET_BALANCE_FROM_SERVER);
        world.run(1_s);
        screen.tap("spin");
        awaitSight("Continue as guest");
        screen.tap("Continue as guest");
        awaitSight(told);
    };
    screen.tap("more coins");
    spinWith(7000, "Not enough chips, try a lower bet!");
    save("lower-bet");
    screen.tap("No thanks");
    world.run(2_s);
    spinWith(3000, "Not enough chips for this spin!");
}

// The toast covers most of the reels. Taps on the others are meant to close it.
TEST_P(SlotInTheApp, CostsNothingWhileThePlusToastIsClosed) {
    constexpr rt::Ms DAY = 86400_s;
    constexpr const char* TOAST = "6 DAYS LEFT OF VIP";
    download();
    rules->player().plusUntil = {rt::wallMs() + 5.5 * DAY};
    lobby().bind<LoadVipDataCommand>(rt::Note<>{"load"});
    lobby().send(rt::Note<>{"load"});
    play();
    const double before = coins();
    screen.tap("plus");
    awaitSight(TOAST);
    save("plus-toast");
    const rt::Rect reels = screen.find("reels")->boundsIn(screen.root());
    for (int taps = 0; taps < 2; ++taps) {
        screen.tapAgain({reels.x + reels.width / 2, reels.bottom() - 10});
        world.run(FRAME);
    }
    world.run(FRAME);
    EXPECT_FALSE(screen.find(TOAST));
    EXPECT_EQ(coins(), before);

    screen.tap("plus");
    awaitSight(TOAST);
    screen.tap("spin");
    world.run(500_ms);
    EXPECT_LT(coins(), before) << "the buttons are not covered";
}

struct FreeSpinsInTheApp : SlotInTheApp {
    FreeSpinsInTheApp() : SlotInTheApp("canyonrush") {}
};
INSTANTIATE_TEST_SUITE_P(Layouts, FreeSpinsInTheApp, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(FreeSpinsInTheApp, PlayNoMusicIfThePlayerLeavesWhileTheSlotOpens) {
    auto sounds = [] {
        int count = 0;
        rt::Object::each(
            [&](rt::Object& object) { count += dynamic_cast<rt::Channel*>(&object) && !object.closed(); });
        return count;
    };
    download();
    auto round = rt::make<kelo::server::FreeSpins>();
    round->slot = slot;
    round->stake = 4000;
    round->remaining = 5;
    rules->player().rounds.push_back(round);
    select();
    app->deactivate();
    await("the handshake", [] { return slots().performedHandshake(); });
    EXPECT_EQ(sounds(), 0);
    app->activate();
    world.run(1_s);
    EXPECT_EQ(sounds(), 1);
}

struct SlotOnALongPhone : SlotInTheApp {
    SlotOnALongPhone() : SlotInTheApp("canyonrush", false, rt::DeviceProfile::LONG_PHONE) {}
};
INSTANTIATE_TEST_SUITE_P(Layouts, SlotOnALongPhone, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(SlotOnALongPhone, FillsItToBothEdges) {
    const rt::Point edges[] = {{1, 300}, {app->device.size.width - 1, 300}};
    download();
    play();
    save("slot-on-a-long-phone");
    const std::uint32_t scene[] = {screen.colourAt(edges[0]), screen.colourAt(edges[1])};
    screen.tap("paytable");
    world.run(500_ms);
    for (int i : {0, 1}) {
        EXPECT_NE(scene[i], ColorId::DARK_BLUE) << "nothing lies there";
        EXPECT_LT(screen.colourAt(edges[i]), scene[i]) << "the paytable is as dark there as in the middle";
    }
}

TEST_P(SlotInTheApp, IsDownloadedOverMobileDataWhenThePlayerWants) {
    reachLobby();
    auto choose = [&](const char* answer) {
        screen.tap(answer);
        world.run(1_s);
    };
    auto isAsked = [&] { return screen.find("Mobile Connection Detected") != nullptr; };
    select();
    world.run(1_s);
    EXPECT_TRUE(isAsked());
    choose("CANCEL");
    EXPECT_FALSE(isAsked() || machine().isDownloaded());

    select();
    world.run(1_s);
    world.server.staySilent(".module");
    choose("DOWNLOAD");
    choose("STOP DOWNLOAD");
    world.server.mend();
    world.run(20_s);
    EXPECT_FALSE(screen.find("OK")) << "what she has stopped can't fail";

    select();
    world.run(1_s);
    choose("DOWNLOAD");
    awaitSight("DOWNLOAD COMPLETE");
    choose("PLAY");
    EXPECT_TRUE(isIn(GameState::PLAYING_SLOT));
}

TEST_P(SlotInTheApp, IsDownloadedAfterTheQuestionWhateverTheNetworkIsByThen) {
    auto change = [&](SignalType type) {
        lobby().send(NotesToolsExt::SIGNAL_STRENGTH_CHANGED,
                     SignalStrength{type != SignalType::UNKNOWN, type});
        world.run(1_s);
    };
    reachLobby();
    world.server.delay(".module", 5_s,
                       kit::FakeServer::ALWAYS);  // also for machines that are loaded in advance
    select();
    world.run(1_s);
    change(SignalType::UNKNOWN);
    lobby().proxy<OverlayProxy>().removeAllButTheCurrentOverlay();  // "No signal"
    change(SignalType::WIFI);
    save("download-question");
    screen.tap("DOWNLOAD");
    world.run(1_s);
    EXPECT_TRUE(screen.find("CLOSE"));
    save("download-wifi");
    change(SignalType::GSM);
    EXPECT_TRUE(screen.find("LOBBY"));
    save("download-mobile");
    awaitSight("DOWNLOAD COMPLETE");
}

TEST_P(SlotInTheApp, OnlyFailsToArriveAloudIfThePlayerHasAskedForIt) {
    world.native.tools->answer("misc.network.signal.strength", {},
                               {{"com.hollin.android.ext.tools.LEVEL_SIGNAL_STRENGTH_WIFI", "4"}});
    world.server.refuse(".module", kit::FakeServer::ALWAYS);
    reachLobby();  // the app loads machines in advance
    world.run(10_s);
    EXPECT_FALSE(screen.find("OK"));
    select();
    world.run(60_s);  // the gap in the network might end
    awaitSight("OK");
    save("download-failed");
}

TEST_P(SlotInTheApp, IsLeftForAnotherWithoutAQuestion) {
    download();
    lobby().proxy<MobileSessionProxy>().isAllowedToShowRateUs = true;
    play();
    lobby().send(NotesApplication::NAVIGATE_TO_PATH, "slot/" + slot);
    world.run(3_s);
    EXPECT_TRUE(isIn(GameState::PLAYING_SLOT));
    EXPECT_FALSE(screen.find("Rate it"));
    app->back();
    awaitSight("Rate it");
}

// The player is new, but not the first on this device.
TEST_P(SlotInTheApp, IsFollowedByAHintToTheBonusOnceThePopUpsAreClosed) {
    constexpr const char* HINT = "Tap here to collect your bonus";
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    lobby().send(NotesFacebook::FACEBOOK_LOGOUT, true);
    awaitScreen(GameState::LOGIN);
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    lobby().send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, rt::Ref(&machine()));
    await("the package", [this] { return machine().isDownloaded(); });
    play();
    lobby().proxy<MobileCachedDataProxy>().store(CachedSetting::MERGE_PROMPT, "true");
    app->back();
    awaitSight("Continue as guest");
    world.run(2_s);
    save("hint-under-pop-up");
    EXPECT_FALSE(screen.find(HINT));
    screen.tap("Continue as guest");
    awaitSight(HINT);
    save("hint-after-pop-up");
}

TEST_P(SlotInTheApp, GoesOnBeingDownloadedWhenALinkLeadsThere) {
    reachLobby();
    lobby().send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, rt::Ref(&machine()));
    lobby().send(NotesApplication::NAVIGATE_TO_PATH, "slot/" + slot);
    await("the package", [this] { return machine().isDownloaded(); });
}

TEST_P(SlotInTheApp, IsReachedByALinkAlsoIfTheLoginEndsInTheBackground) {
    download();
    endApp();
    world.run(1_s);
    world.native.tools->launched = rt::Value::map({{"deepLinkPath", "slot/" + slot}});
    reachLogin();
    world.server.delay("/Discovery/amf", 2_s);
    screen.tap("guest");
    world.run(1_s);
    app->deactivate();
    world.run(10_s);
    app->activate();
    await("the handshake", [] { return slots().performedHandshake(); });
}

TEST_P(SlotInTheApp, IsStraightReachedByALinkWithTheDebugTools) {
    settings = rt::Value::map({{"debug", "true"}});
    rules->options.welcomesPlayers = true;
    world.native.tools->answer("misc.network.signal.strength", {},
                               {{"com.hollin.android.ext.tools.LEVEL_SIGNAL_STRENGTH_WIFI", "4"}});
    world.native.tools->launched = rt::Value::map({{"launchUri", "rivire://x/slot/" + slot}});
    start();
    await("the handshake", [this] {
        if (screen.find("OK")) screen.tap("OK");  // here the other machines have no packages to download
        return slots().performedHandshake();
    });
}

TEST_P(SlotInTheApp, TellsItsVersionsInTheSettings) {
    download();
    play();
    app->back();
    lobby().send(NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY);
    awaitSight("version");
    screen.tap("version");
    world.run(FRAME);
    save("version-details");
    const auto* version = dynamic_cast<rt::Text*>(screen.find("version"));
    ASSERT_TRUE(version);
    EXPECT_EQ(version->text(), "Version 1.0.0\nslot_version: 1\nasset_version: " + machine().assetsVersion());
}

// However a spin ends, the lobby shows the same coins and experience as the server.
TEST_P(SlotInTheApp, ShowsEachCoinOnce) {
    struct Case {
        const char* what;
        std::function<void()> happens, isLeft;  // called before the tap on the button, and after it
    };
    constexpr rt::Ms ANSWER = 3_s;
    download();
    auto takeTime = [&] { world.server.delay("/Slots/amf", ANSWER); };
    auto leave = [&] { app->back(); };
    auto closeMessage = [&] {
        awaitSight("OK");
        screen.tap("OK");
    };
    for (const auto& [what, happens, isLeft] :
         {Case{"before the answer", takeTime, leave},
          {"while the reels turn", [] {}, leave},
          {"after buying coins while the reels turned", [] {},
           [&] {
               world.run(FRAME);
               player().Coins = player().Coins + 500'000;
               lobby().send(NotesBalance::UPDATE_BALANCE, player().Coins);
               world.run(ANSWER);
               leave();
           }},
          {"by way of another app", takeTime,
           [&] {
               app->deactivate();
               world.run(2 * ANSWER);
               app->activate();
               world.run(ANSWER);
               leave();
           }},
          {"after an answer that nobody can read",
           [&] {
               world.server.on("/Slots/amf", [&](auto& request) {
                   auto answer = kit::answerBy(*rules, request);
                   if (auto at = answer.body.find("<SpinResult>"); at != answer.body.npos)
                       answer.body[at] = '>';
                   return answer;
               });
           },
           closeMessage},
          {"after the connection broke each time", [&] { world.server.cutShort("/Slots/amf", 3); },
           closeMessage},
          {"after no answer", [&] { world.server.staySilent("/Slots/amf"); },
           [&] {
               world.run(30_s);
               closeMessage();
           }},
          {"after no answer to the question about it either",
           [&] {
               world.server.cutShort("/Slots/amf", 3);
               world.server.staySilent("/Lobby/amf");
           },
           [&] {
               closeMessage();
               world.run(50_s);
           }}}) {
        play();
        rules->forceScreen(LOSING);
        happens();
        const double before = player().Coins;
        screen.tap("spin");
        world.run(FRAME);
        isLeft();
        world.run(2 * ANSWER);
        EXPECT_TRUE(isIn(GameState::LOBBY)) << what;
        EXPECT_NE(player().Coins, before) << what;
        EXPECT_EQ(coins(), player().Coins) << what;
        EXPECT_EQ(xp(), player().Xp) << what;
    }
}

TEST_P(SlotInTheApp, StartsAlthoughThePlayerIsAwayMeanwhile) {
    download();
    select();
    app->deactivate();
    world.loop.sleep(60_s);
    app->activate();
    world.run(5_s);
    EXPECT_TRUE(slots().performedHandshake());
    EXPECT_FALSE(screen.find("OK")) << "nothing has gone wrong";
}

// The profile is requested when the player comes back to the app. When it arrives, it is older than the spin.
TEST_P(SlotInTheApp, GoesOnWhileThePlayersDataAreLoadedAnew) {
    constexpr rt::Ms LONG = 121_s, ANSWER = 5_s;
    download();
    play();
    app->deactivate();
    world.loop.sleep(LONG);
    world.server.delay("/Lobby/amf", ANSWER, kit::FakeServer::ALWAYS);
    app->activate();
    world.run(1_s);
    rules->forceScreen(LOSING);
    screen.tap("spin");
    world.run(4 * ANSWER);
    EXPECT_GT(xp(), 0);
    EXPECT_EQ(xp(), player().Xp);
    EXPECT_EQ(coins(), player().Coins);
}

TEST_P(SlotInTheApp, TellsOfAnAwardFromALostSpinAlsoAfterAnAbsence) {
    download();
    const auto witness = rt::make<kit::Witness>();
    witness->hear(NotesAchievements::NEW_ACHIEVEMENTS_UNLOCKED, "news");
    lobby().add(witness);
    play();
    world.run(1_s);
    delayAnswer("MetadataGameEvent");
    screen.tap("spin");
    world.run(1_s);
    const auto trophy = lobby().proxy<AchievementsProxy>().achievementsMap()->getTrophies().front();
    player().PlayerAchievements.at(std::size_t(trophy->definition->Index)) = 2'000'000'000;
    world.run(60_s);  // until the message about the connection
    world.server.mend();
    app->deactivate();
    world.run(130_s);
    app->activate();
    world.run(2_s);
    screen.tap("OK");
    world.run(2_s);
    EXPECT_EQ(witness->take(), "news ");
}

// The spin's balance contains the purchase before its news comes, and the network is too slow to ask for a newer one.
TEST_P(SlotInTheApp, CountsAPurchaseOnceWhenItIsToldLate) {
    constexpr rt::Ms ANSWER = 5_s;
    download();
    play();
    for (const bool isSpinRepeated : {false, true}) {  // then it was requested earlier, but carried out later
        rules->forceScreen(LOSING);
        lobby().send(NotesPayment::MAKE_PAYMENT, lobby().proxy<PaymentsProxy>().coinOffer()->options()[0]);
        world.run(1.5_s);
        if (isSpinRepeated) {
            world.server.refuse("/Slots/amf");
            world.server.on("/Slots/amf", [this, isLost = true](auto& request) mutable {
                return std::exchange(isLost, false) ? kit::FakeServer::Answer()
                                                    : kit::answerBy(*rules, request);
            });
            screen.tap("spin");
        }
        world.server.delay("/Slots/amf", ANSWER);
        world.run(1_s);
        if (!isSpinRepeated) screen.tap("spin");
        rules->failNext("GetPlayerCoins", 1, 100);
        world.run(2 * ANSWER);
        lobby().proxy<OverlayProxy>().closeAll();
        world.run(1_s);
        EXPECT_EQ(coins(), player().Coins) << isSpinRepeated;
    }
}

// The spin's response is older than the purchase, and the network is too slow to ask for a newer balance.
TEST_P(SlotInTheApp, KeepsCoinsThatAreBoughtDuringASpin) {
    constexpr rt::Ms ANSWER = 8_s;
    download();
    play();
    const double before = player().Coins;
    rules->forceScreen(LOSING);
    world.server.delay("/Slots/amf", ANSWER);
    screen.tap("spin");
    world.run(500_ms);
    lobby().send(NotesPayment::MAKE_PAYMENT, lobby().proxy<PaymentsProxy>().coinOffer()->options()[0]);
    world.run(4_s);
    ASSERT_GT(player().Coins, before);
    rules->failNext("GetPlayerCoins", 1, 100);
    world.run(ANSWER);
    lobby().proxy<OverlayProxy>().closeAll();
    world.run(1_s);
    EXPECT_EQ(coins(), player().Coins) << "the purchase's balance holds the spin already";
}

TEST_P(SlotInTheApp, GoesOnAfterItsSessionCouldNotBeRenewed) {
    download();
    play();
    rules->expireSessions();
    world.server.refuse("/Discovery/amf", 3);
    screen.tap("spin");
    awaitSight("OK");
    screen.tap("OK");
    world.run(2_s);
    EXPECT_FALSE(screen.find("OK")) << "one message is enough";
    EXPECT_TRUE(isIn(GameState::LOBBY));
    play();
    const double before = coins();
    rules->forceScreen(LOSING);
    screen.tap("spin");
    world.run(4_s);
    EXPECT_LT(coins(), before);
}

// The message about the trouble stays on the login screen, and its answer was meant for the player who has left.
TEST_P(SlotInTheApp, AMessageLeadsToNoLobbyAfterALogout) {
    download();
    play();
    world.server.staySilent("/Slots/amf");
    screen.tap("spin");
    world.run(31_s);
    lobby().send(NotesGuest::GUEST_LOGOUT);
    world.run(1_s);
    EXPECT_TRUE(isIn(GameState::LOGIN));
    screen.tap("OK");
    world.run(2_s);
    EXPECT_TRUE(isIn(GameState::LOGIN));
    EXPECT_FALSE(screen.find("EXIT"));
}

TEST_P(SlotInTheApp, IsLeftWithTheAppWhereItCantComeBack) {
    download();
    play();
    auto& gpu = lobby().proxy<GpuProxy>();
    app->deactivate();
    app->activate();
    world.run(1_s);
    EXPECT_TRUE(slots().isActiveSlot());
    world.native.tools->on("misc.build.constants", [](const rt::Value& asked) {
        return rt::Value::map(
            {{"MODEL", "Kindle Fire"}, {"PRODUCT", "blaze"}, {"MANUFACTURER", "Amazon"}})[asked[0].text()];
    });
    app->deactivate();
    EXPECT_FALSE(gpu.isRunning()) << "nothing is drawn in the background";
    world.run(1_s);
    app->activate();
    world.run(1_s);
    EXPECT_TRUE(gpu.isRunning());
    EXPECT_TRUE(isIn(GameState::LOBBY));
    EXPECT_FALSE(slots().isActiveSlot());
}

// After the first and the second refusal, the spin is repeated silently. After the third, the slot starts again or
// ends.
TEST_P(SlotInTheApp, GetsOverRefusals) {
    constexpr int FAILURE = 1, LACKS_COINS = 7200, SPIN_REFUSED = 7301;
    download();
    play();
    auto spinAfter = [&](int code, int times) {
        rules->failNext("MetadataGameEvent", code, times);
        const double before = coins();
        rules->forceScreen(LOSING);
        screen.tap("spin");
        world.run(4_s);
        return coins() != before;
    };
    EXPECT_TRUE(spinAfter(FAILURE, 2));
    EXPECT_FALSE(spinAfter(LACKS_COINS, 1));
    kelo::lobby().proxy<kelo::OverlayProxy>().closeAll();  // closes the pop-up that offers more coins
    world.run(1_s);
    EXPECT_TRUE(spinAfter(FAILURE, 0)) << "the slot has begun anew";
    EXPECT_FALSE(spinAfter(SPIN_REFUSED, 3));
    save("refused");
    screen.tap("OK");
    world.run(1_s);
    EXPECT_TRUE(spinAfter(FAILURE, 0));
    EXPECT_FALSE(spinAfter(FAILURE, 3));
    screen.tap("OK");
    world.run(1_s);
    EXPECT_TRUE(isIn(GameState::LOBBY));
}

// What the player hasn't asked for must not end the game: after a new level, the lobby has the slot load its coin sizes.
TEST_P(SlotInTheApp, GoesOnWhenTheCoinSizesOfANewLevelCannotBeLoaded) {
    download();
    play();
    player().Xp = rules->specification->Levels[1]->RequiredXp - 1;
    rules->forceScreen(LOSING);
    screen.tap("spin");
    awaitSight("Level 2");
    const auto before = gameRequests();
    world.server.refuse("/Slots/amf", 3);
    world.run(5_s);
    EXPECT_EQ(gameRequests() - before, 3);
    lobby().proxy<OverlayProxy>().removeAllButTheCurrentOverlay();
    screen.tap("COLLECT");
    rules->failNext("MetadataGameEvent", 7300, 1);
    world.run(30_s);
    EXPECT_EQ(gameRequests() - before, 5) << "until the server answers";
    EXPECT_FALSE(screen.find("OK"));
    EXPECT_TRUE(isIn(GameState::PLAYING_SLOT));
}

INSTANTIATE_TEST_SUITE_P(Layouts, SlotInTheApp, kit::LAYOUTS, kit::nameOfLayout);
