#include "features/payments/StorePurchase.hpp"
#include "kit/World.hpp"

using namespace kelo;

namespace {

using Event = NxBillingEvent;
using Codes = NativeBillingExtension;

struct News {
    Event::Subtype subtype;
    std::string_view answer = "";
    std::string_view type = Event::TYPE_BUY_ITEM;
};

std::string tell(const IPurchaseResponse& response) {
    if (response.purchaseStatus == PurchaseStatus::PENDING) return "pending at " + response.pollingUrl;
    if (response.purchaseStatus == PurchaseStatus::COMPLETE) return "complete " + response.orderId;
    return (response.purchaseCancelledByUser ? "cancelled " : "failed ") +
           std::to_string(response.error->code());
}

}  // namespace

TEST(StoreNews, LeadToOneResultWhicheverStoreTellsThem) {
    constexpr auto GOOGLE = Q9PaymentPlatform::GOOGLE_PLAY, AMAZON = Q9PaymentPlatform::AMAZON_APP_STORE,
                   APPLE = Q9PaymentPlatform::APPLE_IPAD;
    constexpr auto RECEIPT = Event::SUBTYPE_BUY_ITEM_EXTRA_INFO,
                   CONSUMED = Event::SUBTYPE_BUY_ITEM_CONSUMED_SUCCESS,
                   LATER = Event::SUBTYPE_BUY_ITEM_CONSUMED_OUTSTANDING_SUCCESS, ERROR = Event::SUBTYPE_ERROR,
                   FORBIDDEN = Event::SUBTYPE_ERROR_NOT_ALLOWED;
    constexpr std::string_view GOOD = R"({"Success": true, "OrderId": "7"})",
                               BAD = R"({"Success": false, "ErrorCode": 666002, "ErrorMessage": "No"})";
    const struct {
        Q9PaymentPlatform store;
        bool isGameControl;
        std::vector<News> news;
        const char* result;
    } CASES[] = {
        {GOOGLE, false, {{RECEIPT, GOOD}}, "goes on"},
        {GOOGLE, false, {{RECEIPT, GOOD}, {CONSUMED}}, "complete 7"},
        {GOOGLE, false, {{RECEIPT, GOOD}, {LATER}}, "complete 7"},
        {GOOGLE, false, {{RECEIPT, GOOD}, {ERROR, "?", Event::TYPE_CONSUME_ITEM}}, "complete 7"},
        {GOOGLE, false, {{ERROR, "?", Event::TYPE_CONSUME_ITEM}}, "goes on"},
        {GOOGLE, false, {{LATER}}, "goes on"},
        {GOOGLE, false, {{CONSUMED}}, "failed 10"},
        {GOOGLE, false, {{RECEIPT, BAD}}, "failed 666002"},
        {GOOGLE, false, {{RECEIPT, "{}"}}, "failed 11"},
        {GOOGLE, false, {{ERROR, Codes::CODE_BUY_ITEM_ERROR_USER_CANCEL}}, "cancelled 12"},
        {GOOGLE, false, {{FORBIDDEN, Codes::CODE_BUY_ITEM_ERROR_NOT_ALLOWED}}, "failed 15"},
        {AMAZON, false, {{RECEIPT, GOOD}}, "complete 7"},
        {AMAZON, true, {{RECEIPT, R"({"status": "pending", "poll_url": "/p"})"}}, "pending at /p"},
        {AMAZON, true, {{RECEIPT, R"({"status": "complete", "OrderId": "8"})"}}, "complete 8"},
        {AMAZON,
         true,
         {{RECEIPT, R"({"order_id": ["A transaction with this Order ID already exists."]})"}},
         "failed 16"},
        {AMAZON, true, {{RECEIPT, "null"}}, "failed 14"},
        {APPLE, false, {{RECEIPT, "anything"}}, "complete "},
        {APPLE, false, {{FORBIDDEN, Codes::CODE_BUY_ITEM_ERROR_NOT_ALLOWED}}, "failed 15"},
        {APPLE, false, {{ERROR, "?"}}, "failed 14"},
    };
    for (const auto& [store, isGameControl, news, result] : CASES) {
        StoreNews reader(store, isGameControl);
        std::string told = "goes on";
        for (const auto& [subtype, answer, type] : news)
            if (auto response = reader.follow(*rt::make<Event>(type, subtype, answer)))
                told = tell(*response);
        EXPECT_EQ(told, result) << news.back().answer;
    }
}

// The game-control server may take a while. It is asked again until the purchase is complete, but not forever. Without
// a network it hasn't been asked.
TEST(StoreNews, APendingPurchaseIsFollowedToItsEnd) {
    for (int pending : {2, 100}) {
        kit::World world;
        world.native.store->purchases = rt::StoreStandIn::Purchases::wait;
        int asked = 0;
        world.server.on("control/p?format=json", [&](auto&) {
            return kit::FakeServer::Answer{.body = ++asked > pending
                                                       ? R"({"status": "complete", "OrderId": "9"})"
                                                       : R"({"status": "pending", "poll_url": "p"})"};
        });
        auto store = rt::make<BillingInterface>(BillingInterface::BILLING_CONTEXT_NAME_AMAZONE_STORE);
        auto purchase = rt::make<StorePurchase>(store, StoreNews(Q9PaymentPlatform::AMAZON_APP_STORE, true),
                                                rt::make<IPurchasableItem>(), "http://control/");
        std::string result;
        purchase->sigComplete.add(store.get(),
                                  [&](const Ref<IPurchaseResponse>& response) { result += tell(*response); });
        purchase->begin({.playerProfile = Value::map()});
        store->events.dispatch(*rt::make<Event>(Event::TYPE_BUY_ITEM, Event::SUBTYPE_BUY_ITEM_EXTRA_INFO,
                                                R"({"status": "pending", "poll_url": "/p"})"));
        world.run(5.9_s);
        world.server.refuse("control/", kit::FakeServer::ALWAYS);
        world.run(120_s);
        EXPECT_EQ(result, "");
        world.server.mend();
        world.run(30_s);
        EXPECT_EQ(result, pending == 2 ? "complete 9" : "pending at p");
    }
}

// Otherwise the store would go on selling what the server doesn't know any more.
TEST(Offers, ChangeWhenTheMostPopularOneOrAllOfATypeAreGone) {
    constexpr const char* CONTENT =
        R"({"ResponseData": {"OffersByType": {"Purchaseableslot": {"DefaultIndex": 0, "Items": []},
        "Coins": {"DefaultIndex": 3, "Items": [{"Sku": "a", "Quantity": 100, "SignedItem": "s"}]}}}})";
    const auto data = readOffers(CONTENT, false, Currency::getCurrency("USD"));
    EXPECT_EQ(data->getPurchaseOfferOfType("Coins")->options().size(), 1u);
    EXPECT_TRUE(data->getPurchaseOfferOfType("Purchaseableslot")->options().empty());
}

TEST(Offers, AreReadInBothSpellings) {
    constexpr const char* CONTENT =
        R"({"ResponseData": {"OffersByType": {"Coins": {"DefaultIndex": 1, "Items": [
        {"Sku": "b", "Quantity": 300, "SignedItem": "s", "VipEligible": true,
         "VipInfo": {"Now": {"VipProfile": {"TierID": 2, "TierName": "GOLD", "TierPoints": -1}}}},
        {"Sku": "unsigned", "Quantity": 1}, {"Sku": "a", "Quantity": 100.9, "Bonus": 50, "SignedItem": "s"}]}}}})";
    constexpr const char* CONTROL = R"({"refresh_interval": 600, "offers_by_type": {"coins": {"items": [
        {"sku": "b", "quantity": 300, "vip_plus_eligible": true,
         "vip_info": {"now": {"vip_profile": {"tier_id": 2, "tier_name": "GOLD", "tier_points": -1}}}},
        {"sku": "a", "quantity": 100.9, "bonus": 50, "most_popular": true}]}}})";
    for (bool isGameControl : {false, true}) {
        auto data =
            readOffers(isGameControl ? CONTROL : CONTENT, isGameControl, Currency::getCurrency("USD"));
        auto offer = data->getPurchaseOfferOfType("COINS");
        ASSERT_EQ(offer->options().size(), 2u);
        const IPurchasableItem &small = *offer->options()[0], &large = *offer->options()[1];
        EXPECT_EQ(small.sku, "a");
        EXPECT_EQ(small.quantity, 100);
        EXPECT_TRUE(small.mostPopular);
        EXPECT_TRUE(std::isnan(small.tierTotalQuantity));
        EXPECT_TRUE(large.willTriggerPlus);
        EXPECT_EQ(large.vipInfo.profileNow->tierName, "GOLD");
        EXPECT_EQ(large.vipInfo.profileNow->tierPoints, 4294967295u);
        EXPECT_EQ(large.vipInfo.profileAfter, VipProfile::EMPTY);
    }
    EXPECT_THROW(readOffers(R"({"ResponseData": 5})", false, Currency::getCurrency("USD")), rt::Error);
}
