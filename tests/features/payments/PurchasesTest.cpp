#include "common/contracts/Lobby.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/payments/StorePurchase.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/Balance.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

constexpr rt::Ms LONG = 120_s;

struct Statistics final : rt::Mediator {
    Statistics() : Mediator("statistics") {
        on(NotesKeloAnalytics::TRACK_ANALYTICS_EVENT, &Statistics::hear);
    }
    std::string take() { return std::exchange(_purchases, {}); }

private:
    void hear(const Ref<rt::Object>& request) {
        const auto tracked = request.as<TrackSessionEventRequest>();
        if (tracked && tracked->Event->Category == "PURCHASE_FLOW")
            _purchases += tracked->Event->Action + " ";
    }
    std::string _purchases;
};

struct Purchases : kit::WholeApp {
    using Store = rt::StoreStandIn::Purchases;

    void reachLobby() {
        WholeApp::reachLobby();
        witness->hear(NotesShowSlotsOverlay::SHOW_PURCHASE_COMPLETE_OVERLAY, "bought")
            .hear(NotesPayment::PAYMENT_CANCELLED, "cancelled")
            .hear(NotesShowSlotsOverlay::SHOW_NON_FATAL_ERROR_OVERLAY, "error");
        lobby().add(witness);
        lobby().add(statistics);
        _before = balance();
    }
    void signOutAndIn() {
        lobby().proxy<OverlayProxy>().closeAll();
        lobby().send(NotesGuest::GUEST_LOGOUT);
        awaitScreen(GameState::LOGIN);
        screen.tap("guest");
        awaitScreen(GameState::LOBBY);
    }
    static Ref<IPurchasableItem> item(std::size_t index) {
        return lobby().proxy<PaymentsProxy>().coinOffer()->options()[index];
    }
    static void buy(std::size_t index = 0) { lobby().send(NotesPayment::MAKE_PAYMENT, item(index)); }
    static Ref<IPurchaseResponse> receiptOf(const char* orderId) {
        auto receipt = rt::make<IPurchaseResponse>();
        receipt->orderId = orderId;
        receipt->item = item(0);
        return receipt;
    }
    void arrive(const char* orderId, double coins) {
        auto purchase = rt::make<server::Purchase>();
        purchase->orderId = orderId;
        purchase->owner = rules->player().profile->ThirdPartyId;
        purchase->itemType = "coins";
        purchase->quantity = coins;
        rules->state.purchases.add(purchase);
    }
    // The server carries out the next searches for purchases, but this comes instead of their answers.
    void spoilSearches(int number, const kit::FakeServer::Answer& answer) {
        world.server.on("/Slots/amf", [=, this](auto& request) mutable {
            const auto real = kit::answerBy(*rules, request);
            const bool isSearch = rt::amf::readMessage(request.body).target == "ProcessPurchases";
            return isSearch && number-- > 0 ? answer : real;
        });
    }
    void leaveApp() {  // for the store's dialog
        app->deactivate();
        world.loop.sleep(30_s);
        app->activate();
        world.run(16_s);
    }
    static double balance() { return lobby().proxy<BalanceProxy>().balance(); }
    double gained() const { return balance() - _before; }
    static bool isIdle() { return lobby().proxy<ApplicationStatusProxy>().isIdle(); }

    rt::StoreStandIn& store = *world.native.store;
    const rt::Ref<kit::Witness> witness = rt::make<kit::Witness>();
    const rt::Ref<Statistics> statistics = rt::make<Statistics>();

private:
    double _before = 0;
};

}  // namespace

TEST_P(Purchases, OffersCarryTheStoresPrices) {
    reachLobby();
    auto offer = lobby().proxy<PaymentsProxy>().coinOffer();
    ASSERT_EQ(offer->options().size(), 5u);
    const IPurchasableItem& reduced = *offer->options()[3];
    EXPECT_EQ(reduced.nominalValueAsString, "$19.99");
    EXPECT_EQ(reduced.nominalValue, 1999);
    EXPECT_EQ(reduced.defaultNominalValue, 2999);
    EXPECT_TRUE(reduced.mostPopular);
    EXPECT_EQ(offer->getBestOffer()->sku, "coins_huge");
}

// What the same money buys depends on the player.
TEST_P(Purchases, OffersEndWithTheirPlayer) {
    reachLobby();
    EXPECT_TRUE(lobby().proxy<PaymentsProxy>().paymentsData());
    world.server.refuse("/content/offers", kit::FakeServer::ALWAYS);
    signOutAndIn();
    world.run(LONG);
    EXPECT_FALSE(lobby().proxy<PaymentsProxy>().paymentsData());
}

// Whatever happens, the player gets exactly what was paid for, and is told about it once.
TEST_P(Purchases, AlwaysArrive) {
    struct Mishap {
        const char* what;
        std::function<void()> happens;
        bool isPaid;
        const char* told;
    };
    const Mishap MISHAPS[] = {
        {"none", [&] { buy(); }, true, "bought "},
        {"the player changes her mind",
         [&] {
             store.purchases = Store::areCancelled;
             buy();
         },
         false, "cancelled "},
        {"the store fails",
         [&] {
             store.purchases = Store::fail;
             buy();
         },
         false, "error "},
        {"two taps", [&] { buy(), buy(1); }, true, "bought "},
        {"the game service is slow to learn of it",
         [&] {
             rules->failNext("ProcessPurchases", 1, 3);
             buy();
         },
         true, "bought "},
        {"the network is gone for a minute",
         [&] {
             buy();
             world.run(1_s);
             world.server.refuse("", kit::FakeServer::ALWAYS);
             world.run(60_s);
             EXPECT_EQ(witness->take(), "");
             world.server.mend();
         },
         true, "bought "},
        {"it never does",
         [&] {
             rules->failNext("ProcessPurchases", 1, 6);
             buy();
             world.run(LONG);
             EXPECT_EQ(witness->take(), "error ");
             signOutAndIn();
         },
         true, "bought "},
        {"the network swallows everything for minutes",
         [&] {
             buy();
             world.run(1_s);
             world.server.staySilent("", kit::FakeServer::ALWAYS);
             world.run(300_s);
             EXPECT_EQ(witness->take(), "");
             world.server.mend();
             lobby().send(NotesApplication::ACTIVATE_AND_SYNC);
         },
         true, "bought "},
        {"the player leaves before it is processed",
         [&] {
             buy();
             world.run(1_s);
             signOutAndIn();
         },
         true, "bought "},
        {"the store finishes when nobody waits any more",
         [&] {
             store.purchases = Store::wait;
             buy();
             world.run(1_s);
             lobby().proxy<PurchaseProxy>().leaveToStore();
             EXPECT_TRUE(isIdle());
             store.finishWaiting();
         },
         true, "bought "},
        {"it finishes after the login that has found the purchase",
         [&] {
             store.purchases = Store::wait;
             buy();
             lobby().proxy<PurchaseProxy>().leaveToStore();
             store.finishWaiting();
             world.run(500_ms);
             lobby().proxy<PlayerProfileProxy>().playerProfile()->HasPurchases = true;
             lobby().send(NotesApplication::ACTIVATE_AND_SYNC);
         },
         true, "bought "},
        {"the answer that would tell of it at a return is lost",
         [&] {
             store.purchases = Store::wait;
             buy();
             lobby().proxy<PurchaseProxy>().leaveToStore();
             store.finishWaiting();
             world.run(500_ms);
             delayAnswer("ProcessPurchases");
             lobby().send(NotesApplication::ACTIVATE_AND_SYNC);
         },
         true, "bought "},
        {"the player leaves before that answer comes, and returns",
         [&] {
             store.purchases = Store::wait;
             buy();
             lobby().proxy<PurchaseProxy>().leaveToStore();
             store.finishWaiting();
             delayAnswer("ProcessPurchases");
             world.run(5_s);
             lobby().proxy<PlayerProfileProxy>().playerProfile()->HasPurchases = true;
             lobby().send(NotesApplication::ACTIVATE_AND_SYNC);
             world.run(1_s);
             signOutAndIn();
         },
         true, "bought "},
    };
    const std::map<std::string, std::string> ENDS{
        {"bought ", "COMPLETE "}, {"cancelled ", "CANCELLED "}, {"error ", "ERROR "}};
    reachLobby();
    double expected = 0;
    for (const Mishap& mishap : MISHAPS) {
        SCOPED_TRACE(mishap.what);
        store.purchases = Store::succeed;
        if (mishap.isPaid) expected += 100 * item(0)->tierTotalQuantity;
        mishap.happens();
        world.run(LONG);
        lobby().proxy<OverlayProxy>().closeAll();  // the coins count even if they are not collected
        world.run(FRAME);
        EXPECT_EQ(gained(), expected);
        EXPECT_EQ(lobby().proxy<VipProxy>().vipProfile()->tierPoints, rules->player().vipPoints);
        EXPECT_EQ(witness->take(), mishap.told);
        EXPECT_EQ(statistics->take(), "INITIATED " + ENDS.at(mishap.told));
        EXPECT_TRUE(isIdle());
    }
}

// The store says nothing until the player has paid.
TEST_P(Purchases, InCashHoldUpNothing) {
    reachLobby();
    store.purchases = Store::wait;
    buy();
    buy(1);
    leaveApp();
    EXPECT_FALSE(isIdle()) << "the result may come now";
    EXPECT_EQ(statistics->take(), "INITIATED ");
    buy(1);
    EXPECT_EQ(statistics->take(), "INITIATED ");
    leaveApp();
    leaveApp();
    EXPECT_TRUE(isIdle());
    store.finishWaiting();
    world.run(10_s);
    lobby().proxy<OverlayProxy>().closeAll();
    world.run(LONG);
    EXPECT_EQ(gained(), rules->player().profile->Coins - 1'000'000);
    EXPECT_EQ(witness->take(), "bought ");
    EXPECT_EQ(statistics->take(), "COMPLETE COMPLETE ");
}

// Apple's receipts don't name the order.
TEST_P(Purchases, ArriveAtOnceFromEachStore) {
    reachLobby();
    for (auto platform : {Q9PaymentPlatform::GOOGLE_PLAY, Q9PaymentPlatform::AMAZON_APP_STORE,
                          Q9PaymentPlatform::APPLE_IPHONE}) {
        lobby().proxy<DeviceProxy>().paymentPlatform = platform;
        buy();
        world.run(5_s);
        EXPECT_EQ(witness->take(), "bought ") << int(platform);
        lobby().proxy<OverlayProxy>().closeAll();
    }
}

TEST_P(Purchases, OfAMachineCanFollowOneOfCoins) {
    constexpr const char* PRICE = "$2.99";
    witness->hear(NotesShowSlotsOverlay::SHOW_SLOT_PURCHASE_COMPLETE_OVERLAY, "machine");
    reachLobby();
    world.server.delay("/content/v", 15_s);  // the check of the receipt
    buy();
    world.run(1_s);
    lobby().send(NotesLobby::SLOT_ICON_SELECTED,
                 lobby().proxy<LobbyIconsProxy>().getSlotItem("dragonbakery"));
    awaitSight(PRICE);
    screen.tap(PRICE);
    world.run(30_s);
    EXPECT_EQ(witness->take(), "bought ");
    screen.tap(PRICE);
    world.run(5_s);
    EXPECT_EQ(witness->take(), "machine ");
}

// The store finishes an older one at the same time.
TEST_P(Purchases, AreToldAlsoWhenTwoAnswersGetLost) {
    reachLobby();
    arrive("old", 1000);
    arrive("new", 3000);
    spoilSearches(2, {.body = "damaged"});
    lobby().send(NotesPayment::PAYMENT_COMPLETE, receiptOf("new"));
    lobby().send(NotesBillingExt::DELAYED_PURCHASE_RESPONSE, receiptOf("old"));
    world.run(LONG);
    EXPECT_EQ(witness->take(), "bought ");
}

// The tenth damaged answer comes just after the payment.
TEST_P(Purchases, AreFoundAlsoWhenTheAnswerAboutOlderOnesStaysDamaged) {
    reachLobby();
    arrive("old", 1000);
    spoilSearches(10, {.body = "damaged"});
    lobby().proxy<PurchaseSearch>().ask();
    world.run(300_s);
    arrive("new", 3000);
    lobby().send(NotesPayment::PAYMENT_COMPLETE, receiptOf("new"));
    world.run(LONG);
    EXPECT_EQ(witness->take(), "bought ");
    lobby().proxy<OverlayProxy>().closeAll();
    EXPECT_EQ(gained(), 4000);
}

TEST_P(Purchases, EndWithAnErrorWhenTheirOwnAnswerStaysDamaged) {
    reachLobby();
    spoilSearches(100, {.body = "damaged"});
    buy();
    world.run(400_s);
    EXPECT_EQ(witness->take(), "error ");
    EXPECT_TRUE(isIdle());
    spoilSearches(0, {});
    world.run(LONG);
    EXPECT_EQ(balance(), rules->player().profile->Coins);
}

// Apple's receipt names no order, so any purchase could be taken for its own.
TEST_P(Purchases, AreNotMistakenForOlderOnesWhoseAnswerWasLost) {
    reachLobby();
    lobby().proxy<DeviceProxy>().paymentPlatform = Q9PaymentPlatform::APPLE_IPHONE;
    arrive("old", 1000);
    spoilSearches(100, {.status = 503});
    lobby().proxy<PurchaseSearch>().ask();
    world.run(80_s);
    spoilSearches(0, {});
    const double paid = 100 * item(0)->tierTotalQuantity;
    buy();
    world.run(LONG);
    EXPECT_EQ(witness->take(), "bought ");
    lobby().proxy<OverlayProxy>().closeAll();
    EXPECT_EQ(gained(), 1000 + paid);
}

// 40 calls get no answer. That takes more than eight minutes, because the pauses between them grow.
TEST_P(Purchases, OfEarlierDaysHoldUpNothing) {
    reachLobby();
    arrive("old", 1000);
    rules->player().profile->HasPurchases = true;
    spoilSearches(40, {.status = 503});
    lobby().send(NotesApplication::ACTIVATE_AND_SYNC);
    world.run(30_s);
    EXPECT_TRUE(isIdle());
    world.run(470_s);
    EXPECT_EQ(witness->take(), "");
    world.run(300_s);
    EXPECT_EQ(witness->take(), "bought ");
}

// Not every store announces that it checks a receipt, and some may say no more after that.
TEST_P(Purchases, EndAlsoWithAStoreThatSaysLittle) {
    constexpr const char *RECEIPT = "LEVEL_BUY_ITEM_EXTRA_INFO", *NEWS = "LEVEL_BUY_ITEM";
    auto sayOnly = [this](const std::string& level, const std::string& code) {
        store.on("bi.buy.item", [=, this](auto&) {
            const std::string family = "com.hollin.android.billing.common.ext.";
            store.status(family + level, code.front() == '{' ? code : family + code);
        });
    };
    reachLobby();
    lobby().proxy<DeviceProxy>().paymentPlatform = Q9PaymentPlatform::AMAZON_APP_STORE;
    sayOnly(RECEIPT, R"({"Success": true, "OrderId": "1"})");
    buy();
    world.run(1_s);
    buy();
    EXPECT_EQ(statistics->take(), "INITIATED COMPLETE ");
    world.run(LONG);

    sayOnly(NEWS, "CODE_BUY_ITEM_RECEIPT_VERIFICATION_STARTING");
    buy();
    for (int i = 0; i < 3; ++i) leaveApp();
    EXPECT_TRUE(isIdle());
    EXPECT_EQ(statistics->take(), "INITIATED ");

    Value parameters = lobby().proxy<MobileSessionProxy>().connection().externalParameters();
    parameters.set("useGameControl", "true");
    parameters.set("gameControlServerAddress", "http://control/");
    const std::string pending = R"({"status": "pending", "poll_url": "/p"})";
    world.server.on("control/p", [=, polls = 0](auto&) mutable {
        return kit::FakeServer::Answer{.body = ++polls < 10 ? pending : R"({"status": "complete"})"};
    });
    sayOnly(RECEIPT, pending);
    buy();
    for (int i = 0; i < 2; ++i) leaveApp();
    EXPECT_EQ(statistics->take(), "INITIATED COMPLETE ");
}

// An older purchase is found before the one that the player waits for.
TEST_P(Purchases, ChangeNoBalanceUntilTheyAreCollected) {
    witness->hear(NotesBalance::BALANCE_UPDATED, "balance");
    reachLobby();
    arrive("old", 1000);
    lobby().send(NotesPayment::PAYMENT_COMPLETE, receiptOf("new"));
    world.run(3_s);
    arrive("new", 3000);
    world.run(3_s);
    EXPECT_EQ(witness->take(), "bought ");
    for (double coins : {3000, 4000}) {
        awaitSight("collect");
        screen.tap("collect");
        world.run(3_s);
        EXPECT_EQ(gained(), coins);
    }
}

INSTANTIATE_TEST_SUITE_P(Phone, Purchases, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);
