/*
 * Runs BillingInterface against the simulated store of a kit::World and checks which events and
 * notes come out. The fixture builds a new world and interface for each test. A test subscribes
 * its listeners first, then makes a call or has the store report a status, and gives the loop time
 * with world.run before it reads what was heard. The last two tests look at the neighbours of that
 * path: the proxy that turns a late purchase into a note, and an interface made for another store.
 */
#include "services/native/BillingExtProxy.hpp"

#include "kit/Witness.hpp"
#include "services/native/Calls.hpp"

using namespace kelo;
using rt::make;

namespace kelo {
// Needs a body so that make can build one for the delayed purchase signal. It carries no data,
// because the test only asks whether the note gets through.
class IPurchaseResponse : public rt::Object {};
}  // namespace kelo

namespace {

using E = NxBillingEvent;

// Records the subtypes of the events that it receives.
struct Buyer : rt::Object {
    // Records before it stops the event, so an open buyer keeps what it withholds from listeners
    // of lower priority.
    void hear(NxBillingEvent& event) {
        heard.push_back(event.subtype);
        if (isOpen) event.stop();
    }
    std::vector<BillingSubtype> heard;
    bool isOpen = false;
};

struct BillingTest : testing::Test {
    // The event list is handed a bare pointer, so a test holds on to the returned Ref for as long
    // as it listens.
    Ref<Buyer> buyer(std::string_view type, int priority = 0) {
        auto buyer = make<Buyer>();
        billing->events.add(type, buyer.get(), &Buyer::hear, priority);
        return buyer;
    }

    // Members are built in the order of their declaration: the world has to come before the store
    // taken from it and the interface that uses it.
    kit::World world;
    rt::StoreStandIn& store = *world.native.store;
    Ref<BillingInterface> billing =
        make<BillingInterface>(BillingInterface::BILLING_CONTEXT_NAME_GOOGLE_PLAY);
};

}  // namespace

TEST_F(BillingTest, BuysAnItem) {
    // The receipt check passes only with an answer here, since the setup below names this path as
    // its address.
    world.server.on("/check", [](auto&) { return kit::FakeServer::Answer{.body = R"({"Success":true})"}; });
    billing->setup(false, {}, {"coins", "signed"}, "me", "https://local/check");
    // Priority 1 hears before priority 0, so the open purchase can stop each event before the
    // delayed listener gets it.
    auto purchase = buyer(E::TYPE_BUY_ITEM, 1), delayed = buyer(E::TYPE_BUY_ITEM);
    purchase->isOpen = true;
    // The missing player profile makes the call throw before it raises an event: the list checked
    // below holds just the three subtypes of the second purchase.
    EXPECT_THROW(billing->buyItem({.productId = "coins"}), rt::Error) << "no player";
    billing->buyItem({.productId = "coins", .signedItem = "signed", .playerProfile = Value::map()});
    world.run(50_ms);
    EXPECT_EQ(purchase->heard,
              (std::vector{E::SUBTYPE_BUY_ITEM_RECEIPT_VERIFICATION_STARTING, E::SUBTYPE_BUY_ITEM_EXTRA_INFO,
                           E::SUBTYPE_BUY_ITEM_CONSUMED_SUCCESS}));
    EXPECT_TRUE(delayed->heard.empty()) << "it belongs to the open purchase";
}

TEST_F(BillingTest, TurnsNewsIntoEvents) {
    struct Case {
        const char *level, *code;
        std::string_view type;
        BillingSubtype subtype;
    };
    // The level chooses the type, and the code refines the subtype for some levels only. A
    // purchase with ERROR_NOT_ALLOWED keeps a subtype of its own while USER_CANCEL becomes a plain
    // error, but the extra info level ignores a code of "ERROR".
    const Case cases[] = {
        {"LEVEL_BUY_ITEM", "CODE_BUY_ITEM_ERROR_NOT_ALLOWED", E::TYPE_BUY_ITEM, E::SUBTYPE_ERROR_NOT_ALLOWED},
        {"LEVEL_BUY_ITEM", "CODE_BUY_ITEM_ERROR_USER_CANCEL", E::TYPE_BUY_ITEM, E::SUBTYPE_ERROR},
        {"LEVEL_BUY_ITEM_EXTRA_INFO", "ERROR", E::TYPE_BUY_ITEM, E::SUBTYPE_BUY_ITEM_EXTRA_INFO},
        {"LEVEL_SETUP", "CODE_BUY_ITEM_RECEIPT_VERIFICATION_STARTING", E::TYPE_SETUP, E::SUBTYPE_SUCCESS},
        {"LEVEL_QUERY_ITEM_STORE", "CODE_QUERY_ITEM_STORE_IN_PROGESS", E::TYPE_QUERY_ITEM_STORE,
         E::SUBTYPE_SUCCESS},
        {"LEVEL_ERROR", "IN_PROGRESS", E::TYPE_ERROR, E::SUBTYPE_ERROR},
    };
    for (const Case& each : cases) {
        auto listener = buyer(each.type);
        const std::string family = "com.hollin.android.billing.common.ext.";
        store.status(family + each.level, family + each.code);
        world.run(20_ms);
        // Comparing with a list of one also catches a status that raises two events of the same
        // type.
        EXPECT_EQ(listener->heard, std::vector{each.subtype}) << each.level << " " << each.code;
    }
}

TEST_F(BillingTest, PassesOnWhatTheStoreFinishedLater) {
    rt::Core& core = rt::Core::get("test");
    auto witness = make<kit::Witness>();
    witness->hear(NotesBillingExt::DELAYED_PURCHASE_RESPONSE, "bought");
    core.add(witness);
    auto proxy = make<BillingExtProxy>();
    core.add(proxy);
    auto ofLastPlayer = make<IDelayedPurchaseResponseService>(),
         current = make<IDelayedPurchaseResponseService>();
    proxy->setDelayedPurchaseResponseHandler(ofLastPlayer);
    // The second handler replaces the first, so a purchase completed through the first one's
    // signal must no longer become a note.
    proxy->setDelayedPurchaseResponseHandler(current);
    ofLastPlayer->sigDelayedPurchaseComplete.dispatch(make<IPurchaseResponse>());
    EXPECT_EQ(witness->take(), "");
    current->sigDelayedPurchaseComplete.dispatch(make<IPurchaseResponse>());
    EXPECT_EQ(witness->take(), "bought ");
}

TEST_F(BillingTest, DoesNothingWithAnUnknownStore) {
    auto calls = make<kit::Calls>(store);
    // The profile is supplied so that the silence comes from the store's name and not from the
    // error for a missing player.
    make<BillingInterface>("other")->buyItem({.playerProfile = Value::map()});
    EXPECT_EQ(calls->take(), "");
}
