#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/bonus/BonusCountdownComponent.hpp"
#include "kit/Search.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/Balance.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"

using namespace kelo;
using rt::make;

namespace {

constexpr const char* COLLECTION = "MetadataCollectAllocation";
const std::string INTERVAL = R"("bonusinterval":60)";

struct TimedBonusTest : kit::WholeApp {
    TimedBonusTest() {
        witness->hear(NotesPayment::OPEN_PAYMENT_OFFERS, [](auto& opener) {
            return opener == PaymentsOpener::COLLECT_BONUS ? "store" : "unasked";
        });
    }
    void enter() {
        reachLobby();
        lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
        world.run(1_s);
        lobby().add(witness);
    }
    // Adds a countdown that collects the bonus when it is tapped, like the one in the store.
    void openStore() {
        counter = screen.root().add(
            make<BonusCountdownComponent>(*lobby().proxy<MobileAssetsManagerProxy>().assetManager));
        counter->setPosition({200, 200});
        lobby().add(make<BonusViewMediator>(counter));
    }
    void collect() {
        screen.tap(kit::middleOf(*counter));
        world.run(0.5_s);
    }
    // What the lobby's metadata say instead of the real interval.
    void tellInterval(const std::string& entry) {
        world.server.on("/metadata/v3/", [=, this](auto& request) {
            auto answer = kit::answerBy(*rules, request);
            answer.body.replace(answer.body.find(INTERVAL), INTERVAL.size(), entry);
            return answer;
        });
    }
    static double balance() { return lobby().proxy<BalanceProxy>().balance(); }

    rt::Ref<kit::Witness> witness = make<kit::Witness>();
    rt::Ref<BonusCountdownComponent> counter;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, TimedBonusTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(TimedBonusTest, IsCollectedInTheStoreAndThenCountsDown) {
    enter();
    EXPECT_TRUE(screen.find("COLLECT"));
    save("bonus-ready");
    screen.tap("bonus");
    world.run(0.5_s);
    EXPECT_EQ(witness->take(), "store ");
    lobby().proxy<OverlayProxy>().closeAll();
    world.run(1_s);

    openStore();
    const double before = balance(), award = lobby().proxy<BonusAllocationProxy>().coins();
    EXPECT_GT(award, 0);
    rt::Value reminder;
    world.native.tools->sigCalled.add(&*witness,
                                      [&](const std::string& function, const rt::Value& arguments) {
                                          if (function == "notify.repeat") reminder = arguments;
                                      });
    collect();
    EXPECT_EQ(reminder[2].toText(), "Your bonus is ready!");
    EXPECT_NEAR(reminder[8][0].toReal(), 1. / 24, 1e-4) << "days from now";
    save("bonus-flies");
    EXPECT_EQ(balance(), before) << "the coins are still flying";
    EXPECT_FALSE(screen.find("COLLECT")) << "neither here nor in the toolbar";
    world.run(2_s);
    EXPECT_EQ(balance(), before + award);
    EXPECT_TRUE(screen.find("00:59:58"));
    save("bonus-waits");
    collect();
    EXPECT_EQ(balance(), before + award) << "not yet";

    lobby().send(NotesApplication::DEACTIVATE);
    world.loop.sleep(3600_s);
    lobby().send(NotesApplication::ACTIVATE);
    world.run(1_s);
    EXPECT_TRUE(screen.find("COLLECT"));
    collect();
    world.run(3_s);
    EXPECT_EQ(balance(), before + 2 * award);
}

// However a claim ends, the next one is possible, and the coins are counted only once.
TEST_P(TimedBonusTest, AClaimThatFailsCanBeRepeated) {
    enter();
    openStore();
    const double before = balance(), award = lobby().proxy<BonusAllocationProxy>().coins();
    rules->failNext(COLLECTION, 1);
    collect();
    awaitSight("Bonus not collected");
    EXPECT_EQ(balance(), before);
    EXPECT_TRUE(lobby().proxy<BonusAllocationProxy>().bonusCounterModel->bonusAvailable());
    screen.tap("OK");
    world.run(1_s);
    collect();
    lobby().send(NotesBalance::GET_BALANCE_FROM_SERVER);
    world.run(0.5_s);
    EXPECT_EQ(balance(), before) << "the server's balance holds them already, but they are still flying";
    world.run(3_s);
    EXPECT_EQ(balance(), before + award);
}

// The bonus is counted before the purchase, but its answer comes after it.
TEST_P(TimedBonusTest, ALateAnswerTakesNoCoinsAway) {
    enter();
    openStore();
    delayAnswer(COLLECTION, 12_s);
    collect();
    lobby().send(NotesPayment::MAKE_PAYMENT, lobby().proxy<PaymentsProxy>().coinOffer()->options()[0]);
    world.run(8_s);
    lobby().proxy<OverlayProxy>().closeAll();
    const double bought = balance();
    for (rt::Ms time{}; time < 8_s; time += FRAME) {
        world.run(FRAME);
        EXPECT_GE(balance(), bought);
    }
    EXPECT_EQ(balance(), rules->player().profile->Coins);
}

// The player has already collected the bonus on another device, or the operator has made the interval longer.
TEST_P(TimedBonusTest, ComesWhenTheServerSaysAfterItWasRefused) {
    enter();
    openStore();
    const BonusCounterModel& counter = *lobby().proxy<BonusAllocationProxy>().bonusCounterModel;
    const double before = balance();
    rules->player().profile->LastAllocation = rules->now() - 2400_s;
    for (const bool isLonger : {false, true}) {
        if (isLonger) {
            tellInterval(R"("bonusinterval":30)");
            lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);
            world.run(1_s);
            tellInterval(INTERVAL);
        }
        ASSERT_TRUE(counter.bonusAvailable());
        collect();
        awaitSight("Bonus not collected");
        screen.tap("OK");
        world.run(1_s);
        EXPECT_EQ(balance(), before);
        EXPECT_NEAR(counter.remaining() / 60_s, 20, 1);
    }
}

TEST_P(TimedBonusTest, ComesAsOftenAsTheGameSaysWhereTheLobbyDoesNot) {
    tellInterval(R"("another":1)");
    enter();
    openStore();
    EXPECT_TRUE(screen.find("HOURLY BONUS"));
    collect();
    world.run(3_s);
    EXPECT_TRUE(screen.find("00:59:57"));
}

TEST_P(TimedBonusTest, MayBeDoubled) {
    rules->options.doublesBonus = true;
    enter();
    openStore();
    EXPECT_TRUE(screen.find("DOUBLE BONUS"));
    EXPECT_EQ(lobby().proxy<BonusAllocationProxy>().coins(), 2 * server::allocationCoins(1));
    collect();
    world.run(3_s);
    EXPECT_EQ(balance(), rules->player().profile->Coins);
}

TEST_P(TimedBonusTest, NewPlayersAreShownWhereToCollect) {
    reachLobby();
    const double before = balance();
    lobby().send(NotesViewState::GO_TO_LOGIN_SCREEN);
    world.run(0.5_s);
    lobby().send(NotesViewState::GO_TO_LOBBY_SCREEN);
    awaitSight("Free chips!");
    save("bonus-hint");
    const rt::Point button = kit::middleOf(*screen.find("COLLECT"));
    for (int taps = 0; taps < 2;
         ++taps) {  // the second meets the toolbar's counter, which leads to the store
        screen.tap(button);
        world.run(FRAME);
    }
    EXPECT_FALSE(screen.find("Free chips!"));
    world.run(3_s);
    EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay());
    EXPECT_GT(balance(), before);
    EXPECT_FALSE(screen.find("COLLECT"));
}

TEST_P(TimedBonusTest, AGuestIsRemindedToSaveTheProgress) {
    enter();
    save("toolbar-guest");
    screen.tap("SAVE PROGRESS");
    world.run(1_s);
    EXPECT_TRUE(lobby().proxy<OverlayProxy>().isShowingOverlay());
}
