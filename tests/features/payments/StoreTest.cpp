#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "desktop/PaymentSheet.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/store/CoinStore.hpp"
#include "kit/Search.hpp"
#include "kit/WholeApp.hpp"
#include "model/locale/Locale.hpp"
#include "model/machines/SlotStatus.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/Balance.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

struct CoinStore : kit::WholeApp {
    using Store = rt::StoreStandIn::Purchases;
    void open(PaymentsOpener opener = PaymentsOpener::DEFAULT) {
        lobby().send(NotesPayment::OPEN_PAYMENT_OFFERS, opener);
        awaitSight("coins_small");
    }
    void reachLobby() {
        WholeApp::reachLobby();
        lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
        world.run(1_s);
    }
    static bool isOverlayShown() { return lobby().proxy<OverlayProxy>().isShowingOverlay(); }
    static double balance() { return lobby().proxy<BalanceProxy>().balance(); }
};

}  // namespace

TEST_P(CoinStore, ATapOnARowBuysAndTheCoinsAreCollected) {
    reachLobby();
    const double before = balance();
    screen.tap("buy");
    awaitSight("coins_huge");
    EXPECT_TRUE(screen.find("+50%"));
    save("store");
    screen.tap("coins_huge");
    awaitSight("collect");
    save("purchase");
    EXPECT_EQ(balance(), before) << "not yet seen";
    screen.tap("collect");
    await("a welcome",
          [&] { return screen.find("More chips with every package") && screen.find("collect"); });
    save("welcome");
    screen.tap("collect");
    awaitSight("LATER");
    save("benefits");
    EXPECT_TRUE(screen.find("SILVER VIP")) << "what the purchase has made of her";
    screen.tap("LATER");
    awaitSight("Continue as guest");
    screen.tap("Continue as guest");
    await("the lobby", [] { return !isOverlayShown(); });
    EXPECT_EQ(balance(), before + 150'000'000);
}

TEST_P(CoinStore, ATapBringsWhatWasBoughtToItsEnd) {
    reachLobby();
    lobby().send(NotesPayment::MAKE_PAYMENT, lobby().proxy<PaymentsProxy>().coinOffer()->options()[1]);
    await("the thanks", isOverlayShown);
    EXPECT_FALSE(screen.find("collect"));
    const rt::Size size = app->device.size;
    screen.tap({size.width / 2, size.height / 2});
    world.run(FRAME);
    save("thanks-at-once");
    EXPECT_TRUE(screen.find("collect"));
    EXPECT_TRUE(screen.find("50")) << "the points, which are counted last";
}

// While the rewards fly one after the other.
TEST_P(CoinStore, IsLeftWhileRewardsFly) {
    reachLobby();
    for (rt::Ms after : {100_ms, 1000_ms, 2100_ms}) {
        lobby().send(NotesPayment::MAKE_PAYMENT, lobby().proxy<PaymentsProxy>().coinOffer()->options()[1]);
        awaitSight("collect");
        screen.tap("collect");
        world.run(after);
        app->back();
        world.run(8_s);
        EXPECT_FALSE(screen.find("EXIT")) << "a fatal error after " << after / 1_ms << " ms";
        EXPECT_EQ(balance(), rules->player().profile->Coins);
        lobby().proxy<OverlayProxy>().closeAll();
        world.run(1_s);
    }
}

// The last rewards are still on their way when the thanks have gone.
TEST_P(CoinStore, LeavesABarThatAnswersAtOnce) {
    reachLobby();
    auto buy = [this] {
        lobby().send(NotesPayment::MAKE_PAYMENT, lobby().proxy<PaymentsProxy>().coinOffer()->options()[1]);
        awaitSight("collect");
    };
    buy();
    lobby().proxy<OverlayProxy>().closeAll();  // the first purchase leads to further pop-ups
    world.run(5_s);
    lobby().proxy<OverlayProxy>().closeAll();
    buy();
    screen.tap("collect");
    while (isOverlayShown()) world.run(FRAME);
    save("bar-after-thanks");
    screen.tap("settings");
    world.run(FRAME);
    EXPECT_TRUE(isOverlayShown());
}

TEST_P(CoinStore, SaysWhatGoesOn) {
    reachLobby();
    world.native.store->purchases = Store::wait;
    open();
    screen.tap("coins_small");
    screen.tap("close");
    world.run(1_s);
    open();  // a purchase may take days; others are possible meanwhile
    world.native.store->purchases = Store::areCancelled;
    screen.tap("coins_small");
    world.run(1_s);
    EXPECT_TRUE(screen.find("coins_small"));
    world.native.store->purchases = Store::succeed;
    screen.tap("coins_small");
    world.run(100_ms);
    save("processing");
    EXPECT_TRUE(screen.find("Processing your purchase"));
}

TEST_P(CoinStore, SellsOnWhenSomethingIsPaidInCash) {
    auto payInCash = [this] {  // in the dialog of the device's store, which says nothing more
        app->deactivate();
        world.loop.sleep(30_s);
        app->activate();
        world.run(16_s);
    };
    reachLobby();
    world.native.store->purchases = Store::wait;
    lobby().send(NotesPayment::MAKE_PAYMENT, lobby().proxy<PaymentsProxy>().coinOffer()->options()[1]);
    payInCash();
    open();
    screen.tap("coins_small");
    payInCash();
    world.native.store->purchases = Store::succeed;
    screen.tap("coins_huge");
    awaitSight("collect");
}

TEST_P(CoinStore, OpensLateWhenTheDevicesStoreIsSlow) {
    rt::StoreStandIn& store = *world.native.store;
    store.on("bi.query.store", [](const Value&) {});
    reachLobby();  // the login doesn't wait for good
    lobby().send(NotesPayment::OPEN_PAYMENT_OFFERS, {});
    awaitSight(kelo::gettext("paymentNoOffersTitle"));
    store.status("com.hollin.android.billing.common.ext.LEVEL_QUERY_ITEM_STORE_SUCCESS",
                 kit::answerBy(*rules, {.address = "http://localhost:8090/local/store-items"}).body);
    awaitSight("coins_small");
}

TEST_P(CoinStore, MakesWayForTheReasonWhyNoBonusComes) {
    reachLobby();
    open();
    const auto& overlays = lobby().proxy<OverlayProxy>();
    world.server.refuse("", kit::FakeServer::ALWAYS);
    screen.tap(
        kit::middleOf(*dynamic_cast<PaymentOverlayView&>(*overlays.activeOverlay()->view).bonusComponent));
    await("the reason", [&] {
        return overlays.isShowingOverlay() && overlays.activeOverlay()->name() == "FatalServiceErrorOverlay";
    });
}

TEST_P(CoinStore, FirstTellsWhatASpinLacks) {
    reachLobby();
    lobby().send(NotesPayment::OPEN_PAYMENT_OFFERS, PaymentsOpener::NOT_ENOUGH_COINS);
    awaitSight("Not enough chips for this spin!");
    EXPECT_FALSE(screen.find("coins_small"));
    lobby().send(NotesPayment::REFRESH_PAYMENT_OFFERS);
    world.run(1_s);
    EXPECT_FALSE(screen.find("coins_small"));
    screen.tap("GET CHIPS");
    awaitSight("coins_small");
}

TEST_P(CoinStore, ListsAMachineAmongWhatWasBought) {
    reachLobby();
    auto model = rt::make<PurchaseCompleteModel>();
    for (const char* type : {"gameskin|dragonbakery", "gameskin|unknown", "Coins"}) {
        model->purchases.push_back(rt::make<PurchaseVO>());
        model->purchases.back()->ItemType = type;
        model->purchases.back()->Quantity = 250'000;
        model->coins.push_back(lobby().proxy<BalanceProxy>().withholdAward(0));
    }
    lobby().send(NotesShowSlotsOverlay::SHOW_PURCHASE_COMPLETE_OVERLAY, model);
    awaitSight("collect");
    EXPECT_TRUE(screen.find("New"));
    save("slot-in-row");
    screen.tap("collect");
    awaitSight("2,500");
}

TEST_P(CoinStore, SellsTheKeyToALockedMachine) {
    reachLobby();
    auto slot = lobby().proxy<SlotsProxy>().getSlotById("dragonbakery");
    const SlotPlayableStatus status(lobby());
    ASSERT_TRUE(status.isPurchasable(*slot));
    lobby().send(NotesPayment::PAY_TO_UNLOCK_GAME, slot);
    awaitSight("PLAY NOW");
    save("slot-bought");
    EXPECT_FALSE(status.isLevelLocked(*slot));
    screen.tap("close");
    lobby().send(NotesPayment::PAY_TO_UNLOCK_GAME, slot);
    world.run(5_s);
    EXPECT_FALSE(isOverlayShown()) << "it is bought once";
}

TEST_P(CoinStore, TakesNoMoneyBeforeThePlayerPays) {
    reachLobby();
    world.native.store->ask = askToPay;
    rt::Container& top = screen.stage->top();
    open();
    for (const char* answer : {"CANCEL", "the Back key", "PAY"}) {
        screen.tap("coins_small");
        await("the question", [&] { return kit::find(top, "Pay $1.99?"); });
        world.run(1_s);
        save("pay");
        EXPECT_TRUE(rules->state.purchases.all().empty());
        if (rt::Node* button = kit::find(top, answer))
            screen.tap(kit::middleOf(*button));
        else
            app->back();  // the store behind stays open
        world.run(2_s);
    }
    EXPECT_EQ(rules->state.purchases.all().size(), 1u);
}

INSTANTIATE_TEST_SUITE_P(Layouts, CoinStore, kit::LAYOUTS, kit::nameOfLayout);
