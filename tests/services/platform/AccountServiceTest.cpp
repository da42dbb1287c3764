#include "services/platform/AccountService.hpp"

#include "kit/World.hpp"
#include "runtime/value/Json.hpp"
#include "services/platform/AccountAPI.hpp"

using namespace kelo;
using rt::make;
using rt::Value;

namespace {

constexpr const char* ROOT = "https://accounts";

struct AccountServiceTest : testing::Test {
    AccountServiceTest() {
        world.server.on(ROOT, [this](const rt::http::Request& request) {
            const Value asked = rt::json::parse(rt::asText(request.body));
            heard +=
                request.address.substr(std::string(ROOT).size()) + " " + asked["email_address"].text() + " ";
            return kit::FakeServer::Answer{.body = answer};
        });
        service->sigComplete.add(&*ear, [this](const Ref<HollinLoginOutcome>& outcome) {
            heard += "=" + std::to_string(outcome->code()) + " ";
            const std::string error = outcome->error ? outcome->error->text() : "";
            EXPECT_EQ(error.find('@'), error.npos) << "it is logged";
        });
    }
    std::string take() {
        world.run(20_s);
        return std::exchange(heard, {});
    }

    struct Ear : rt::Object {};

    kit::World world;
    Ref<Ear> ear = make<Ear>();
    std::string answer = R"({"success":true,"data":{"jws":"signed","raw":
        {"access_token":"token","expires":60,"user":{"user_id":"501","email_address":"a@b.c"}}}})";
    std::string heard;
    Ref<HollinLoginService> service = make<HollinLoginService>(ROOT);
};

}  // namespace

TEST_F(AccountServiceTest, AsksOneThingAfterTheOther) {
    service->login("ada", Secret("x"));
    service->loginOrVerify("bob", Secret("x"), Secret("token"));
    service->reset("eve", "game");
    EXPECT_EQ(take(),
              "/api/v1/token/get/ ada /api/v1/token/verify/ bob =0 /api/v1/password/reset/ eve =0 =0 ");
}

TEST_F(AccountServiceTest, TellsWhatIsWrong) {
    auto fields = [](const char* errors) {
        return R"({"success":false,"data":{"fields":)" + std::string(errors) + "}}";
    };
    for (const auto& [said, code] : {
             std::pair{fields(R"({"password":{"errors":["Invalid password."]},
                                  "email_address":{"errors":["Please verify your email address first.",
                                                             "Invalid email address."]}})"),
                       "=72514 "},
             {fields(R"({"email_address":{"errors":["The address a@b.c is already registered."]}})"),
              "=72512 "},
             {fields(R"({"email_address":{"errors":["The address is odd."]}})"), "=72510 "},
             {fields(R"({"password":{"errors":["The passwords do not match."]}})"), "=72522 "},
             {fields(R"({"access_token":{"errors":[]}})"), "=72530 "},
             {fields(R"({"confirm_password":{"errors":["?"]}})"), "=72500 "},
             {"{}", "=72500 "},
             {"<html>Log in to the network of this hotel</html>", "=72540 "},
         }) {
        answer = said;
        service->login("", Secret("x"));
        EXPECT_EQ(take(), "/api/v1/token/get/  " + std::string(code)) << said;
    }
    world.server.staySilent(ROOT);
    service->login("", Secret("x"));
    EXPECT_EQ(take(), "/api/v1/token/get/  =72540 ") << "it doesn't wait for good";
}

TEST_F(AccountServiceTest, APlayerIsKnownByTheAccountsId) {
    for (const char* proof : {"", "signed"}) {
        auto details = make<HollinMobilePlatformDetails>();
        details->platformType = Q9PlatformType::HOLLIN_ANDROID_GOOGLE_PLAY;
        details->paymentPlatform = Q9PaymentPlatform::GOOGLE_PLAY;
        details->applicationId = details->apiKey = "x";
        details->serverRootURL = ROOT;
        details->email = details->userId = "a@b.c";
        details->jws = Secret(proof);
        auto api = PlatformFactory::create(details);
        bool isReady = false;
        api->initialise({}, {&*ear, [&](const Ref<Q9Error>& error) { isReady = !error; }});
        EXPECT_EQ(isReady, *proof != 0) << "whoever brings a proof isn't asked for";
        take();
        EXPECT_TRUE(isReady);
        EXPECT_EQ(api->platformUserID(), *proof ? "a@b.c" : "501");
        EXPECT_EQ(details->jws.reveal(), "signed");
        EXPECT_EQ(details->userId, api->platformUserID());
    }
}

// Only a real answer ends the wait. It pauses while the app is in the background.
TEST_F(AccountServiceTest, WaitsUntilTheAddressIsConfirmed) {
    auto& core = rt::Core::get("lobby");
    core.provide<HollinLoginService>(service);
    core.provide<HollinEmailVerificationStatusService, HollinEmailVerificationStatusService>();
    auto poll = core.service<HollinEmailVerificationStatusService>();
    int ends = 0;
    poll->sigComplete.add(&*ear, [&](const Ref<HollinLoginOutcome>&) { ++ends; });
    const std::string confirmed = std::exchange(
        answer,
        R"({"data":{"fields":{"email_address":{"errors":["Please verify your email address first."]}}}})");
    poll->startPolling("ada", Secret("x"), 2.5_s);
    world.server.refuse(ROOT);
    world.run(6_s);
    EXPECT_EQ(std::exchange(heard, {}), "/api/v1/token/get/ ada =72540 /api/v1/token/get/ ada =72514 ");
    world.server.delay(ROOT, 1_s);
    world.run(2_s);
    world.app.deactivate();  // while an answer is on its way
    EXPECT_EQ(take(), "/api/v1/token/get/ ada =72514 ");
    answer = confirmed;
    world.app.activate();
    EXPECT_EQ(take(), "/api/v1/token/get/ ada =0 ");
    EXPECT_EQ(ends, 1);
}
