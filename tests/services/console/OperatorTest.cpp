#include "common/contracts/Game.hpp"
#include "ConsoleTest.hpp"
#include "kit/OperatorRules.hpp"
#include "services/console/LobbyRequests.hpp"
#include "services/console/ServiceDelegate.hpp"

using namespace kelo;

namespace {

// Tests the console with the rules of the operator's server.
struct OperatorTest : ConsoleTest {
    OperatorTest() {
        server.on("https://server", [this](auto& request) { return kit::answerBy(*rules, request); });
        signIn("ada");
    }
    template <class Request>
    Ref<Request> answered(Ref<Request> request) {
        ask(request);
        world.run(100_ms);
        return request;
    }
    Ref<server::Operator> rules = make<server::Operator>(server::Operator::Options{});
};

}  // namespace

TEST_F(OperatorTest, AGuestSignsInAndKeepsTheSession) {
    EXPECT_EQ(heard(), "sessionRefreshed complete ");
    EXPECT_TRUE(connection->isNewUser());
    EXPECT_EQ(connection->locale()->CountryCodeIso3166, "GB");
    auto result = answered(make<GetPlayerProfile>())->response().as<SlotsPlayerProfileResult>();
    ASSERT_TRUE(result);
    EXPECT_EQ(result->Profile->CorvaneProfileId, "Slots|Android|ada");

    answered(make<SetCookie>("IS_PLUS_ENABLED", "false"));
    rules->expireSessions();
    EXPECT_EQ(answered(make<GetAllCookies>())->response()["IS_PLUS_ENABLED"].text(), "false");
    EXPECT_FALSE(connection->isNewUser());
    logOut();
    EXPECT_FALSE(answered(make<GetPlayerProfile>())->success());
}

TEST_F(OperatorTest, ABonusWhoseAnswerIsLostIsPaidOnce) {
    auto service = make<rt::Remoting>();
    service->connect("https://server/Slots/amf");
    auto request = make<MetadataCollectAllocationRequest>();
    request->GameSpecificationVersion = server::GAME_VERSION;
    double before = rules->player("Slots|Android|ada").profile->Coins;
    server.cutShort("/Slots", 2);
    request->Session = connection->session();
    auto call = make<ServiceDelegate>("MetadataCollectAllocation", request);
    call->send(service, connection);
    world.run(3_s);
    auto result = call->answer<CollectAllocationResult>();
    ASSERT_TRUE(result);
    EXPECT_GT(result->AwardCoins, 0);
    EXPECT_EQ(rules->player("Slots|Android|ada").profile->Coins, before + result->AwardCoins);
}
