#include "Client.hpp"
#include "common/contracts/Platform.hpp"
#include "runtime/value/Json.hpp"

using namespace kelo;
using namespace kelo::server;

// Purchases and gifts: whatever is repeated or forged must not pay twice.
class TradeTest : public testing::Test {
protected:
    TradeTest() {
        ada.signIn();
        auto asked = ada.request<AndroidDiscoveryRequest>(
            {{"PlatformProfileId", "1001"}, {"AccessToken", "local-token-1001"}});
        friendly.session = friendly.call<DiscoverResult>("DiscoverFacebookAndroidGoogle", asked)->Session;
    }
    Value receipt(const char* order, const char* sku, const char* signature = "item:coins_medium") {
        Value player = Value::map({{"UserId", "Slots|Android|device-1"}});
        std::string text = rt::json::write(
            Value::map({{"order_id", order}, {"sku", sku}, {"signed_item", signature}, {"player", player}}));
        return rt::json::parse(rt::asText(server
                                              ->answer({.isPost = true,
                                                        .address = "/content/v2/local-app/googleplaycallback",
                                                        .body = {text.begin(), text.end()}})
                                              .body));
    }
    Ref<SlotsProcessPurchasesResponse> process() {
        return ada.call<SlotsProcessPurchasesResponse>("ProcessPurchases",
                                                       ada.request<ProcessPurchasesRequest>());
    }

    kit::World world;
    Ref<Operator> server = rt::make<Operator>(Operator::Options());
    Client ada{*server}, friendly{*server};
};

TEST_F(TradeTest, CreditsAPurchaseOnce) {
    server->player("Slots|Android|device-1").vipPoints = 100;
    EXPECT_EQ(receipt("1", "coins_medium")["ResponseData"]["quantity"].toReal(), 66000);
    EXPECT_TRUE(receipt("1", "coins_medium")["Success"].truthy());
    EXPECT_EQ(process()->Purchases[0]->Quantity, 6'600'000);
    auto again = process();
    EXPECT_TRUE(again->Purchases.empty());
    EXPECT_EQ(again->NewCoins, 7'600'000);
    EXPECT_EQ(server->player("Slots|Android|device-1").vipPoints, 160);

    EXPECT_EQ(receipt("2", "coins_medium", "item:coins_small")["ErrorCode"].toInt(), 666002);
    EXPECT_EQ(receipt("2", "diamonds")["ErrorCode"].toInt(), 666004);
    EXPECT_EQ(receipt("", "coins_medium")["ErrorCode"].toInt(), 666001);
}

TEST_F(TradeTest, PaysGoodGiftsOnce) {
    auto own = friendly.call<GenerateGiftTokenResult>(
        "GenerateGiftToken", friendly.request<GenerateGiftTokenRequest>({{"GiftType", "COINS"}}));
    auto claims = friendly.request<ClaimTokenGiftsRequest>({{"Type", "COINS"}});
    for (auto [id, sender, token] : {std::tuple{"R1_1001", "2001", "seed-gift-1"},
                                     {"R1_1001", "2001", "seed-gift-1"},
                                     {"forged", "2001", "seed-gift-1"},
                                     {"R2_1001", "2001", "seed-gift-2"},
                                     {"R3_1001", "2002", "unknown"},
                                     {"R4_1001", "1001", own->GiftToken.c_str()}})
        claims->Gifts.push_back(
            friendly.request<ClaimTokenGiftRequest>({{"GiftId", id}, {"Sender", sender}, {"Token", token}}));
    claims->Gifts.push_back(nullptr);
    EXPECT_THROW(friendly.call<ClaimCoinsTokenGiftsResult>("ClaimTokenGifts", claims), rt::Error);
    claims->Gifts.pop_back();  // the refused claim has used up no gift
    EXPECT_EQ(friendly.call<ClaimCoinsTokenGiftsResult>("ClaimTokenGifts", claims)->AwardedCoins, 10000);
    EXPECT_EQ(friendly.call<ClaimCoinsTokenGiftsResult>("ClaimTokenGifts", claims)->NewCoins, 1'010'000);
}

TEST_F(TradeTest, GivesTheTimedBonusWhenItIsDue) {
    double now = 1'700'000'000'000;
    server->setClock([&] { return now; });
    auto asked = ada.request<MetadataCollectAllocationRequest>();
    auto collect = [&] { return ada.call<CollectAllocationResult>("MetadataCollectAllocation", asked); };
    EXPECT_EQ(collect()->AwardCoins, 12000);
    EXPECT_EQ(collect()->ErrorCode, 7204);
    now += 3'600'000 - 900;
    EXPECT_EQ(collect()->NewCoins, 1'024'000);
    asked->GameSpecificationVersion = 2;
    EXPECT_EQ(collect()->ErrorCode, 7102);
}
