#include "services/network/CookiesProxy.hpp"

#include "common/contracts/Lobby.hpp"
#include "FakeConnection.hpp"
#include "kit/World.hpp"
#include "services/console/LobbyRequests.hpp"

using namespace kelo;
using namespace CookieKeys;
using rt::make;

namespace {

struct CookiesTest : testing::Test {
    CookiesTest() {
        cookies->setCookies(Value::map({{"old", "1"}, {"empty", ""}, {"bad", "{"}, {"none", nullptr}}));
    }
    std::string sent() {  // cookies sent to the server since the last call
        std::string texts;
        for (auto& request : std::exchange(connection->requests, {})) {
            auto cookie = request.as<Q9BaseAMFRequest>()->request.as<SetCookieRequest>();
            texts += cookie->Key + "=" + (cookie->Value.isNone() ? "none" : cookie->Value) + " ";
        }
        return texts;
    }

    kit::World world;
    Ref<FakeConnection> connection = make<FakeConnection>();
    Ref<CookiesProxy> cookies = make<CookiesProxy>(connection);
};

}  // namespace

TEST_F(CookiesTest, AreSeenAtOnceAndSentInOrder) {
    EXPECT_TRUE(cookies->hasCookie("empty"));
    EXPECT_FALSE(cookies->hasCookie("none") || cookies->hasCookie("unknown"));
    cookies->writeCookie("old", "2");
    cookies->writeCookieAsJSON("old", 3);
    cookies->writeCookieAsJSON("empty", nullptr);
    EXPECT_EQ(cookies->readCookie("old"), "3");
    EXPECT_FALSE(cookies->hasCookie("empty"));
    EXPECT_EQ(sent(), "old=2 old=3 empty=none ");
}

TEST_F(CookiesTest, DamagedOnesReadAsNone) {
    EXPECT_TRUE(cookies->readCookieAsJSON("bad").isNone());
    EXPECT_TRUE(cookies->readDate("bad").isNone());
    EXPECT_TRUE(cookies->readDate("empty").isNone());
    cookies->writeDate("date", {1234567890123_ms});
    EXPECT_EQ(cookies->readDate("date"), Date{1234567890123_ms});
    sent();
    EXPECT_FALSE(cookies->writeCookieAsJSON("date", make<SetCookieRequest>()));
    EXPECT_EQ(sent(), "");
}

TEST_F(CookiesTest, RecordsAreWrittenWhenTheyAreNew) {
    EXPECT_TRUE(cookies->fetchFullScreenPromptCookieData().showPrompt);
    EXPECT_EQ(sent(), "FULLSCREEN_PROMPT={\"showPrompt\":true,\"lastShownTime\":0} ");
    cookies->updateFullScreenPromptCookie(false);
    sent();
    EXPECT_FALSE(cookies->fetchFullScreenPromptCookieData().showPrompt);
    const Date shown = cookies->fetchFirstTimePurchaseOfferCookie("summer").firstTimeShown;
    EXPECT_NE(sent(), "");
    world.run(1_s);
    EXPECT_EQ(cookies->fetchFirstTimePurchaseOfferCookie("summer").firstTimeShown, shown);
    EXPECT_EQ(sent(), "");
    EXPECT_GT(cookies->fetchFirstTimePurchaseOfferCookie("winter").firstTimeShown, shown);
}
