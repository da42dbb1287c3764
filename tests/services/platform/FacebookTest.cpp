#include "common/errors/ErrorMessages.hpp"
#include "kit/OperatorRules.hpp"
#include "kit/Witness.hpp"
#include "kit/World.hpp"
#include "runtime/value/Json.hpp"
#include "services/console/PlatformRequests.hpp"
#include "services/platform/Guest.hpp"
#include "services/platform/Register.hpp"

using namespace kelo;
using rt::make;

namespace {

// The console signs a player of the simulated social network in.
class FacebookTest : public testing::Test {
protected:
    FacebookTest() {
        registerPlatform(core);
        witness->hear(NotesPlatform::PLATFORM_READY, "ready")
            .hear(NotesPlatform::PLATFORM_ERROR, [this](const Ref<Q9Error>& error) {
                trouble = error->rawInfomation().as<Q9Error>();
                return "failed";
            });
        core.add(witness);
        core.add(platform);
        world.server.on("", [this](auto& request) { return kit::answerBy(*rules, request); });
    }
    void login(const std::string& token) {
        auto details = make<FacebookMobilePlatformDetails>();
        details->platformType = Q9PlatformType::FACEBOOK_ANDROID_GOOGLE_PLAY;
        details->paymentPlatform = Q9PaymentPlatform::GOOGLE_PLAY;
        details->applicationId = details->apiKey = "app";
        details->accessToken = Secret(token);
        details->facebookInterface = make<FacebookInterface>(false);
        core.send(NotesPlatform::INITIALISE_PLATFORM_API, details);
        world.run(30_s);
    }
    long asked(const std::string& part) const {
        return std::count_if(world.server.log.begin(), world.server.log.end(),
                             [&](const std::string& address) { return address.find(part) != address.npos; });
    }

    kit::World world;
    rt::Core& core = rt::Core::get("console");
    Ref<server::Operator> rules = make<server::Operator>(server::Operator::Options());
    Ref<kit::Witness> witness = make<kit::Witness>();
    Ref<console::PlatformProxy> platform = make<console::PlatformProxy>(Value::map(
        {{"id_prefix", "Slots"}, {"graphAddress", "https://local/graph"}, {"request_ids", "R2,R9"}}));
    Ref<Q9Error> trouble;
};

}  // namespace

TEST_F(FacebookTest, BringsThePlayerWithFriendsAndTheirGifts) {
    auto unreadable = make<server::AppRequest>();
    unreadable->id = "R7/me?x_1001";
    unreadable->to = "1001";
    rules->state.requests.add(unreadable);
    login("local-token-1001");
    EXPECT_EQ(witness->take(), "ready ");
    EXPECT_FALSE(platform->platformDiscoveryFailed());

    const Q9PlatformCurrentUserVO& user = *platform->currentUser();
    EXPECT_EQ(user.firstName + " " + user.email, "Ada ada@example.test");
    EXPECT_EQ(user.picSquare, "https://local/graph/1001/picture?type=square");
    EXPECT_EQ(DateUtils::format("Y-m-d H:i", user.birthdayDate), "1990-02-15 00:00");
    EXPECT_EQ(user.tokenForBusiness, "tfb-1001");
    EXPECT_EQ(user.gender, Q9GenderType::FEMALE);
    EXPECT_EQ(platform->getAppUserFriends().size(), 61u);
    const auto& invitable = *platform->getNonAppUserFriends()[0];
    EXPECT_FALSE(invitable.firstName.empty() || invitable.lastName.empty() || invitable.picSquare.empty());

    ASSERT_EQ(platform->appRequests().size(), 2u);
    const Q9ViralActionVO& gift = *platform->appRequests()[0];
    EXPECT_EQ(gift.type, Q9ViralChannelType::GIFT);
    EXPECT_EQ(gift.data["t"].text(), "seed-gift-1");
    EXPECT_FALSE(gift.createdDate.isNone());
    EXPECT_EQ(gift.status, Q9ViralActionStatus::CLEARED);
    EXPECT_EQ(platform->appRequests()[1]->status, Q9ViralActionStatus::CONVERTED) << "followed into the app";
    EXPECT_EQ(asked("/R7%2Fme%3Fx_1001"), 1) << "nobody can read it";
}

TEST_F(FacebookTest, TellsWhyItCannot) {
    login("an old token");
    EXPECT_EQ(witness->take(), "failed ");
    EXPECT_TRUE(trouble.as<FacebookGraphError>());
    EXPECT_EQ(trouble->code(), 463u);

    world.server.refuse("/me", kit::FakeServer::ALWAYS);
    login("local-token-1001");
    EXPECT_EQ(witness->take(), "failed ");
    EXPECT_FALSE(trouble.as<FacebookGraphError>());
    world.server.mend();
    world.server.on("/me?", [](auto&) { return kit::FakeServer::Answer{.body = "{}"}; });
    login("local-token-1001");
    EXPECT_EQ(witness->take(), "failed ") << "nobody's session";
}

TEST_F(FacebookTest, SomeRepliesAreNone) {
    struct Case {
        const char *body, *text;
    };
    for (auto [body, text] : {Case{"null", "[null] returned by graph call"},
                              {"false", "[false] returned by graph call"},
                              {"\"no\"", "[String] returned by graph call. [no]"},
                              {R"({"error": {"code": 4, "message": "Too many"}})", "Too many"},
                              {R"({"error": "no"})", "Unable to handle response format"}}) {
        world.server.on("/me?",
                        [body](auto&) { return kit::FakeServer::Answer{.status = 400, .body = body}; });
        world.server.log.clear();
        login("local-token-1001");
        EXPECT_EQ(trouble->text(), text);
        EXPECT_EQ(asked("/me?"), 4) << "it might have been for now only";
    }
}

TEST_F(FacebookTest, AnswersAnyCallOfItsGraph) {
    auto call = [this](FacebookGraphRequest asked) {
        auto request = make<FacebookOpenGraphRequest>(std::move(asked));
        request->invoke(core);
        world.run(30_s);
        return request;
    };
    login("local-token-1001");
    EXPECT_EQ(call({"/me"})->response()["first_name"].text(), "Ada");

    world.server.cutShort("/feed", kit::FakeServer::ALWAYS);
    const FacebookGraphRequest post{
        .path = "/me/feed", .method = rt::http::Method::post, .variables = {{"message", "1&to=2"}}};
    auto lost = call(post);
    EXPECT_EQ(lost->error()->text(), "API Call Failed");
    EXPECT_EQ(asked("/me/feed?message=1%26to%3D2&access_token=local-token-1001"), 1) << "it may have arrived";
    call({"/me/feed"});
    EXPECT_GT(asked("/me/feed?access_token"), 1);

    EXPECT_THROW(make<FacebookFQLQuery>()->invoke(core), rt::Error);
    core.send(NotesPlatform::INITIALISE_PLATFORM_API, guest("device"));
    auto nobodys = call(post);
    EXPECT_TRUE(nobodys->success());
    EXPECT_EQ(nobodys->response(), Value::map()) << "as if the player had closed it";
}

TEST_F(FacebookTest, OpensOneDialogOfAKindAtATime) {
    login("local-token-1001");
    struct Sharer : rt::Object {
        void answered(Q9GameEvent& event) {
            posts.push_back(dynamic_cast<Q9BaseRequest&>(*event.target).response()["post_id"].printed());
        }
        std::vector<std::string> posts;
    };
    auto sharer = make<Sharer>();
    std::vector<std::string> shown;
    world.native.social->on("dialog.feed",
                            [&](const Value& arguments) { shown.push_back(arguments[1].text()); });
    for (const char* name : {"one", "two", "three"}) {
        auto dialog = make<FacebookFeedDialog>(FacebookFeedDialogVO{.name = name});
        dialog->events.add(Q9GameEvent::COMPLETE, sharer.get(), &Sharer::answered);
        dialog->invoke(core);
    }
    const std::string family = "com.hollin.android.ext.fb.";
    EXPECT_EQ(shown, (std::vector<std::string>{"one"}));
    world.native.social->status(family + "LEVEL_DIALOG_FEED_SUCCESS", "post-7");
    world.run(1_s);
    world.native.social->status(family + "LEVEL_DIALOG_FEED_ERROR", "closed");
    world.run(1_s);
    EXPECT_EQ(shown, (std::vector<std::string>{"one", "two", "three"}));
    platform->reset();
    EXPECT_EQ(sharer->posts, (std::vector<std::string>{"post-7", "null", "null"}))
        << "the last ends with the login";
}
