#include "kit/World.hpp"
#include "model/locale/LocaleProxy.hpp"
#include "model/player/Balance.hpp"
#include "model/player/PlayerPayload.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "runtime/value/Json.hpp"
#include "services/network/FakeConnection.hpp"
#include "services/network/MobileSessionProxy.hpp"

using namespace kelo;

TEST(PlayerPayload, TellsEachServiceInItsOwnWords) {
    kit::World world;
    auto connection = rt::make<FakeConnection>();
    connection->parameters.set("version", "2.14");
    connection->place = rt::make<LocaleVO>();
    connection->place->CountryCodeIso3166 = "GB";
    rt::Core& core = rt::Core::get("lobby");
    core.add(rt::make<MobileSessionProxy>(connection));
    core.add(rt::make<PlayerProfileProxy>());
    core.add(rt::make<LocaleProxy>());
    core.add(rt::make<BalanceProxy>());
    auto result = rt::make<SlotsPlayerProfileResult>();
    auto profile = rt::make<SlotsPlayerProfile>();
    result->Profile = profile;
    profile->CorvaneProfileId = "ada";
    profile->ThirdPartyId = "t1";
    profile->Level = 7;
    profile->Coins = 500;
    profile->UtcTimeOffset = 60;
    core.proxy<PlayerProfileProxy>().setPlayerProfileResult(result);

    auto same = [](const rt::Value& value, const char* expected) {
        EXPECT_EQ(rt::json::write(value), rt::json::write(rt::json::parse(expected)));
    };
    auto payload = playerPayload(core);
    same(payload->serialiseForRequest(),
         R"({"AppVersion":"2.14","Country":"GB","Created":"0001-01-01T00:00:00Z","Level":7,"LocaleCode":"",
             "Platform":"Unknown","RegionCode":null,"ThirdPartyId":"t1","UserId":"ada","UtcTimeOffset":60,"osversion":""})");
    same(payload->serialiseForMOTDRequest()["payload"]["RegionCode"], R"("")");

    connection->parameters.set("useGameControl", "true");
    profile->Created = {0_ms};
    same(
        playerPayload(core)->serialiseForRequest(),
        R"({"balance":500,"level":7,"time_offset":0,"install_date":"1970-01-01T00:00:00Z","locale":"","country":"GB",
             "region_code":null,"app_version":"2.14","third_party_id":"t1","partner_id":"nan",
             "registered_for_notifications":false,"corvane_profile_id":"ada","platform":"Unknown"})");
}
