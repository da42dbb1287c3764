#include "Client.hpp"
#include "common/contracts/Platform.hpp"
#include "kit/LogLines.hpp"
#include "runtime/value/Json.hpp"

using namespace kelo;
using namespace kelo::server;

// Tests purchases and gifts. What is repeated or forged must not pay.
class TradeTest : public testing::Test {
protected:
    TradeTest() {
        ada.signIn();
        auto asked = ada.request<AndroidDiscoveryRequest>(
            {{"PlatformProfileId", "1001"}, {"AccessToken", "local-token-1001"}});
        friendly.session = friendly.call<DiscoverResult>("DiscoverFacebookAndroidGoogle", asked)->Session;
    }
    Value receipt(const char* order, const char* sku, const char* signature = "item:coins_medium",
                  const char* machine = nullptr, const char* buyer = "tp-1") {
        const std::string payload = machine ? "{\"Signature\": \"" + std::string(machine) + "\"}" : "";
        Value player = Value::map({{"UserId", "Slots|Android|device-1"}, {"ThirdPartyId", buyer}});
        std::string text = rt::json::write(Value::map({{"order_id", order},
                                                       {"sku", sku},
                                                       {"signed_item", signature},
                                                       {"payload", payload},
                                                       {"player", player}}));
        return rt::json::parse(
            rt::asText(server
                           ->answer({.isPost = true,
                                     .address = machine ? "/content/ptu/v1/local-app"
                                                        : "/content/v2/local-app/googleplaycallback",
                                     .body = {text.begin(), text.end()}})
                           .body));
    }
    void saveProgress() {  // the guest Ada signs in, and the device gets a new guest
        auto asked = ada.request<AndroidDiscoveryRequest>({{"PlatformProfileId", "1002"},
                                                           {"GuestModePlatformProfileId", "device-1"},
                                                           {"AccessToken", "local-token-1002"}});
        ada.session = ada.call<DiscoverResult>("DiscoverFacebookAndroidGoogle", asked)->Session;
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
    EXPECT_EQ(receipt("1", "coins_medium")["ResponseData"]["quantity"].toReal(), 192'500);
    EXPECT_TRUE(receipt("1", "coins_medium")["Success"].truthy());
    EXPECT_EQ(process()->Purchases[0]->Quantity, 19'250'000);
    auto again = process();
    EXPECT_TRUE(again->Purchases.empty());
    EXPECT_EQ(again->NewCoins, 20'250'000);
    EXPECT_EQ(server->player("Slots|Android|device-1").vipPoints, 150);

    EXPECT_EQ(receipt("2", "coins_medium", "item:coins_small")["ErrorCode"].toInt(), 666002);
    EXPECT_EQ(receipt("2", "diamonds")["ErrorCode"].toInt(), 666004);
    EXPECT_EQ(receipt("", "coins_medium")["ErrorCode"].toInt(), 666001);
    kit::LogLines log;
    const Value stolen = receipt("1", "coins_medium", "item:coins_medium", nullptr, "tp-2");
    EXPECT_EQ(stolen["ErrorCode"].toInt(), 666008);
    EXPECT_EQ(log.take(), "Refused a receipt: Somebody else has this order.\n");
}

TEST_F(TradeTest, CreditsAPackageThatWasWithdrawnAfterThePayment) {
    for (const char* list : {"/content/offers/v6/local-app/", "/local/store-items"})
        EXPECT_EQ(rt::asText(server->answer({.address = list}).body).find("coins_tiny"),
                  std::string_view::npos);
    EXPECT_TRUE(receipt("1", "coins_tiny", "item:coins_tiny")["Success"].truthy());
    EXPECT_EQ(process()->NewCoins, 3'500'000);
}

TEST_F(TradeTest, CreditsWhoHasPaidAlsoAfterTheProgressWasSaved) {
    saveProgress();
    EXPECT_TRUE(receipt("1", "coins_medium")["Success"].truthy());
    EXPECT_EQ(process()->Purchases.size(), 1u);
}

TEST_F(TradeTest, OpensAMachineThatWasBought) {
    EXPECT_EQ(receipt("1", "unlock_slot", "item:unlock_slot", "forged")["ErrorCode"].toInt(), 666002);
    EXPECT_EQ(receipt("1", "unlock_slot", "item:unlock_slot")["ErrorCode"].toInt(), 666004);
    EXPECT_TRUE(receipt("1", "unlock_slot", "item:unlock_slot", "dragonbakery-1")["Success"].truthy());
    auto purchase = process()->Purchases[0];
    EXPECT_EQ(purchase->ItemType, "gameskin|dragonbakery");
    EXPECT_EQ(purchase->Quantity, 1);
    auto profile =
        ada.call<SlotsPlayerProfileResult>("GetPlayerProfile", ada.request<PlayerProfileRequest>());
    EXPECT_EQ(profile->UnlockedGameSkins[0], "dragonbakery");
    EXPECT_EQ(ada.profile().Coins, 1'000'000);
    EXPECT_TRUE(receipt("2", "unlock_slot", "item:unlock_slot", "frogroyal-1")["Success"].truthy())
        << "for sale until now";
}

TEST_F(TradeTest, TellsOfPresentsOnce) {
    Player& player = server->player("Slots|Android|device-1");
    give(*server, player, "coins", 5000, "Sorry!");
    give(*server, player, "vippoints", 20, "");
    give(*server, player, "gameskin|frogroyal", 1, "");
    auto ask = [&] {
        return ada.call<SlotsPlayerProfileResult>("GetPlayerProfile", ada.request<PlayerProfileRequest>());
    };
    ada.signIn();
    EXPECT_EQ(ask()->Comps.size(), 3u);
    ada.signIn();  // the app has only renewed its session, and so hasn't shown them
    auto told = ask();
    ada.call<BaseResponse>("UpdatePlayerProfile", ada.request<UpdatePlayerProfileRequest>());
    EXPECT_EQ(told->Comps.size(), 3u);
    EXPECT_EQ(told->Comps[0]->Message, "Sorry!");
    EXPECT_EQ(told->UnlockedGameSkins[0], "frogroyal");
    EXPECT_EQ(ada.profile().Coins, 1'005'000);
    EXPECT_EQ(player.vipPoints, 20);
    ada.signIn();
    EXPECT_TRUE(ask()->Comps.empty());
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
    EXPECT_EQ(friendly.call<ClaimCoinsTokenGiftsResult>("ClaimTokenGifts", claims)->AwardedCoins, 200'000);
    EXPECT_EQ(friendly.call<ClaimCoinsTokenGiftsResult>("ClaimTokenGifts", claims)->NewCoins, 1'200'000);
}

TEST_F(TradeTest, PaysOneGiftOfASenderForEachDay) {
    rt::Ms now = 1.7e9_s;
    server->setClock([&] { return now; });
    auto claims = friendly.request<ClaimTokenGiftsRequest>({{"Type", "COINS"}});
    for (const int daysLater : {0, 0, 1}) {
        now += daysLater * DateUtils::MILLISECONDS_IN_A_DAY;
        auto gift = ada.call<GenerateGiftTokenResult>(
            "GenerateGiftToken", ada.request<GenerateGiftTokenRequest>({{"GiftType", "COINS"}}));
        claims->Gifts.push_back(friendly.request<ClaimTokenGiftRequest>(
            {{"GiftId", gift->GiftToken}, {"Sender", "tp-1"}, {"Token", gift->GiftToken}}));
    }
    EXPECT_EQ(friendly.call<ClaimCoinsTokenGiftsResult>("ClaimTokenGifts", claims)->AwardedCoins, 400'000);
}

TEST_F(TradeTest, PaysNoMoreGiftsAfterTheProgressWasSaved) {
    auto open = rt::make<OpenGift>();
    rt::fill(*open, Value::map({{"id", "open"}, {"name", "LevelUp"}, {"created", server->now()}}));
    server->state.openGifts.add(open);
    auto claimOpen = [&] {
        auto asked = ada.request<ClaimOpenGiftRequest>({{"GiftId", "open"}});
        return ada.call<ClaimOpenGiftResult>("ClaimOpenGift", asked)->ErrorCode;
    };
    EXPECT_EQ(claimOpen(), 0);
    auto own = ada.call<GenerateGiftTokenResult>(
        "GenerateGiftToken", ada.request<GenerateGiftTokenRequest>({{"GiftType", "COINS"}}));
    saveProgress();
    EXPECT_EQ(claimOpen(), 1102);
    auto claims = ada.request<ClaimTokenGiftsRequest>({{"Type", "COINS"}});
    for (const char* sender : {"device-1", "tp-1"})
        claims->Gifts.push_back(
            ada.request<ClaimTokenGiftRequest>({{"Sender", sender}, {"Token", own->GiftToken}}));
    EXPECT_EQ(ada.call<ClaimCoinsTokenGiftsResult>("ClaimTokenGifts", claims)->AwardedCoins, 0);
}

TEST_F(TradeTest, GivesTheTimedBonusWhenItIsDue) {
    rt::Ms now = 1.7e9_s;
    server->setClock([&] { return now; });
    auto asked = ada.request<MetadataCollectAllocationRequest>();
    auto collect = [&] { return ada.call<CollectAllocationResult>("MetadataCollectAllocation", asked); };
    EXPECT_EQ(collect()->AwardCoins, 240'000);
    EXPECT_EQ(collect()->ErrorCode, 7204);
    now += 3600_s - 900_ms;
    EXPECT_EQ(collect()->NewCoins, 1'480'000);
    ++asked->GameSpecificationVersion;
    EXPECT_EQ(collect()->ErrorCode, 7102);
}
