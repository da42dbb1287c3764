/*
 * Drives an in-process server to the edge of its limits, from stakes and bonuses to cookies,
 * friend lists and purchases. The helpers turn a scenario into one number, such as an error code,
 * which the tests compare with the expected one. They share one server, one signed-in player and a
 * clock that moves just when the test moves it. What a helper changes stays for the next one, so
 * the order of the calls matters.
 */
#include "Client.hpp"
#include "common/contracts/Platform.hpp"
#include "runtime/value/Json.hpp"
#include "runtime/value/Number.hpp"

using namespace kelo;
using namespace kelo::server;

// Tests limits with the last value that is allowed, and the first one that is not.
class LimitsTest : public testing::Test {
protected:
    // The clock is set before the sign-in, so that the account starts in the test's time. The gift
    // is made after the step of one day, so its creation date is the current time.
    LimitsTest() {
        server->setClock([this] { return now; });
        ada.signIn();
        now += DateUtils::MILLISECONDS_IN_A_DAY;  // a new player has no daily bonus
        auto gift = rt::make<OpenGift>();
        rt::fill(
            *gift,
            Value::map({{"id", "gift"}, {"name", "LevelUp"}, {"sender", "ben"}, {"created", rt::Date{now}}}));
        server->state.openGifts.add(gift);
    }
    double spinWith(double coins) {  // the error code
        ada.profile().Coins = coins;
        server->forceScreen({"A K Q J T", "A K Q J T", "A K Q J T", "A K Q J T"});
        return ada.play("Spin")->ErrorCode;
    }
    double bonusOf(int friends) {
        auto asked = ada.request<MetadataDailySpinRequest>({{"FriendCount", friends}});
        return ada.call<DailySpinResult>("MetadataDailySpin", asked)->FriendBonus;
    }
    int dayInARow(int daysLater) {
        now += daysLater * DateUtils::MILLISECONDS_IN_A_DAY;
        auto asked = ada.request<MetadataDailySpinRequest>({});
        return ada.call<DailySpinResult>("MetadataDailySpin", asked)->CurrentLoyaltyBonusDay;
    }
    // Counts the claims that brought a bonus; the steps of the clock add up. With {1, -1, 1} after
    // a claim today, tomorrow pays, going back to today doesn't, and tomorrow doesn't pay again,
    // so the result is 1.
    double bonusesWhileTheClockIsSet(std::initializer_list<int> days) {
        double bonuses = 0;
        for (const int by : days) {
            now += by * DateUtils::MILLISECONDS_IN_A_DAY;
            bonuses += bonusOf(1) > 0;
        }
        return bonuses;
    }
    // The keys run from 1 up, so a second call overwrites what the first one stored. After
    // keep(100), keep(101) adds a single new key, and keep(1, 99'000) just replaces the value of
    // key 1.
    double keep(int cookies, std::size_t size = 1) {  // returns the error code of the last one
        double code = -1;
        for (int i = 1; i <= cookies; ++i) {
            const std::string key = std::to_string(i), value(size, 'x');
            auto asked = ada.request<SetCookieRequest>({{"Key", key}, {"Value", value}});
            code = ada.call<SetCookieResult>("SetCookie", asked)->ErrorCode;
        }
        return code;
    }
    // One client signs in with another device before each claim and so becomes another player.
    // After lastOf(5), lastOf(6) lets the first five ask again, and just claimant-6 is new.
    double lastOf(int claimants) {  // the error code when the last of them claims an open gift
        Client claimant{*server};
        double code = -1;
        for (int i = 1; i <= claimants; ++i) {
            const std::string device = "claimant-" + std::to_string(i);
            claimant.device = device.c_str();
            claimant.signIn();
            auto asked = claimant.request<ClaimOpenGiftRequest>({{"GiftId", "gift"}});
            code = claimant.call<ClaimOpenGiftResult>("ClaimOpenGift", asked)->ErrorCode;
        }
        return code;
    }
    double boardOf(std::size_t friends) {  // the error code
        auto asked = ada.request<LeaderboardFriendsPeriodRequest>({{"Period", "All"}});
        // The same id is repeated, so the limit holds for the length of the list and not for the
        // number of different friends.
        asked->FriendIds = std::vector<String>(friends, "2001");
        return ada.call<GetLeaderBoardResult>("GetLeaderBoardFriends", asked)->ErrorCode;
    }
    double inviteAtOnce(int friends) {  // the status
        Value to = Value::list();
        for (int i = 0; i < friends; ++i) to.add(std::to_string(i));
        const std::string sent =
            rt::json::write(Value::map({{"access_token", "local-token-1001"}, {"to", to}, {"data", "{}"}}));
        return server
            ->answer({.isPost = true, .address = "/local/app-requests", .body = {sent.begin(), sent.end()}})
            .status;
    }
    // The receipts arrive before the single ProcessPurchases call. Orders 1 and 2 together leave
    // 14 days from now, so the second purchase prolongs the first instead of running beside it.
    double plusDaysAfter(std::initializer_list<const char*> orders) {
        for (const char* order : orders) {
            const std::string receipt =
                rt::json::write(Value::map({{"order_id", order},
                                            {"sku", "coins_giant"},
                                            {"signed_item", "item:coins_giant"},
                                            {"player", Value::map({{"ThirdPartyId", "tp-1"}})}}));
            server->answer({.isPost = true,
                            .address = "/content/v2/local-app/googleplaycallback",
                            .body = {receipt.begin(), receipt.end()}});
        }
        ada.call<SlotsProcessPurchasesResponse>("ProcessPurchases", ada.request<ProcessPurchasesRequest>());
        return (server->player("Slots|Android|device-1").plusUntil - rt::Date{now}) /
               DateUtils::MILLISECONDS_IN_A_DAY;
    }
    bool sumsUpARound() {
        server->forceScreen({"S N A K T", "N S Q T Q", "P4 Q S J N", "K J T P3 P4"});
        ada.play("Spin");
        double won = 0;
        // Starts at 1 so that a first free spin is asked for; after that the server's own count
        // ends the loop. The sum so far must be in every answer, and a round without a win doesn't
        // count as a proof.
        for (unsigned left = 1; left;) {
            server->forceScreen({"A N A K T", "N A W T Q", "P4 Q W J N", "K J T P3 P4"}, {2, 3});
            auto spin = ada.play("FreeSpin");
            left = spin->FreeSpinsRemaining;
            won += spin->GrossWin;
            const std::string sum = "<AccumulativeWin>" + rt::numberText(won) + "</AccumulativeWin>";
            if (spin->RawResponse.find(sum) == std::string::npos) return false;
        }
        return won > 0;
    }

    kit::World world;
    rt::Ms now = 1.7e9_s;
    Ref<Operator> server = rt::make<Operator>(Operator::Options());
    Client ada{*server};
};

TEST_F(LimitsTest, AreKept) {
    struct Case {
        const char* what;
        double outcome, expected;
    };
    // The entries are evaluated from top to bottom before the first comparison, and they find what
    // the earlier ones left. The bonus for a million friends, for instance, uses up today's claim,
    // which the next entry relies on.
    for (const auto& [what, outcome, expected] : {Case{"a stake of all coins", spinWith(4000), 0},
                                                  {"a stake of one coin more", spinWith(3999), 7200},
                                                  {"a million friends", bonusOf(1'000'000), 50 * 10'000},
                                                  {"another day", bonusesWhileTheClockIsSet({1, -1, 1}), 1},
                                                  {"the last cookie", keep(100), 0},
                                                  {"one more cookie", keep(101), 1},
                                                  {"a long cookie", keep(1, 99'000), 0},
                                                  {"a longer cookie", keep(1, 100'000), 1},
                                                  {"the last claimant", lastOf(5), 0},
                                                  {"one more claimant", lastOf(6), 1106},
                                                  {"the board of all friends", boardOf(5000), 0},
                                                  {"a board of more", boardOf(5001), 1},
                                                  {"a full invitation", inviteAtOnce(50), 200},
                                                  {"a larger one", inviteAtOnce(51), 400},
                                                  {"two weeks of plus mode", plusDaysAfter({"1", "2"}), 14},
                                                  {"the sum of a round", double(sumsUpARound()), true}})
        EXPECT_EQ(outcome, expected) << what;
}

// The first day counts, though it has no bonus. After the seventh the days go on, while their coins stay the same.
TEST_F(LimitsTest, CountDaysInARow) {
    // The constructor has already moved on one day since the sign-in, so day 2 needs no further
    // step: day > 2 is 0 there and 1 from day 3 on.
    for (int day = 2; day < 10; ++day) EXPECT_EQ(dayInARow(day > 2), day);
    EXPECT_EQ(dayInARow(2), 1) << "a day was left out";
    EXPECT_EQ(dayInARow(1), 2);
}
