#include "features/social/FacebookServices.hpp"
#include "kit/World.hpp"

using namespace kelo;

namespace {

constexpr rt::Ms PATIENCE = 10.1_s;

// The lobby's core on a device with the social network's app. The test decides what that app reports.
struct FacebookServicesTest : testing::Test {
    FacebookServicesTest() {
        core.add(rt::make<FacebookExtProxy>(false));
        provideFacebookServices(core);
        for (const char* function : {"login", "logout"}) world.native.social->answer(function);
    }
    void say(const char* level, const char* code) {
        if (level) world.native.social->status(std::string("com.hollin.android.ext.fb.") + level, code);
    }

    kit::World world;
    rt::Core& core = rt::Core::get("lobby");
    std::vector<std::string> outcomes;
};

struct Said {
    const char *level, *code, *outcome;
};

}  // namespace

TEST_F(FacebookServicesTest, ALogoutHasOneOutcomeWhateverTheDeviceSays) {
    constexpr const char* FAILED = "FacebookLogoutService::Facebook logout unsuccessful ";
    for (auto [level, code, outcome] : {Said{"LEVEL_CLOSED", "SESSION_CLOSED", "closed"},
                                        {"LEVEL_OPENED", "again", "[again]"},
                                        {"LEVEL_ERROR", "no network", "[no network]"},
                                        {"LEVEL_KEY_ACCESS_TOKEN", "word-1", "[signed in again]"},
                                        {nullptr, nullptr, "[no answer]"}}) {
        auto service = core.service<IFacebookLogoutService>();
        service->sigComplete.add(&core, [&](const FacebookLogoutOutcome& end) {
            outcomes.push_back(end.success() ? "closed" : end.error->text());
        });
        service->logout();
        say(level, code);
        world.run(PATIENCE);
        const std::string expected = outcome[0] == '[' ? std::string(FAILED) + outcome : outcome;
        EXPECT_EQ(std::exchange(outcomes, {}), std::vector{expected});
    }
}

TEST_F(FacebookServicesTest, ALoginGivesATokenOrTellsWhyNot) {
    for (auto [level, code, outcome] :
         {Said{"LEVEL_KEY_ACCESS_TOKEN", "word-1", "word-1"},
          {"LEVEL_ERROR", "com.hollin.android.ext.fb.CODE_ERROR_USER_CANCEL", "cancelled"},
          {"LEVEL_ERROR_AUTHORIZATION", "refused", "12002 refused"},
          {"LEVEL_ERROR", "no network", "12000 no network"},
          {nullptr, nullptr, "12000 no answer"}}) {
        auto service = core.service<IFacebookLoginService>();
        service->sigComplete.add(&core, [&](const FacebookLoginOutcome& end) {
            outcomes.push_back(end.success() ? end.accessToken.reveal()
                               : end.userCancelled()
                                   ? "cancelled"
                                   : std::to_string(end.error->code()) + " " + end.error->text());
        });
        service->login("app", {"email"});
        say("LEVEL_OPENED", "SESSION_OPENING");
        world.run(PATIENCE);
        EXPECT_TRUE(outcomes.empty()) << "the player may take any time in the network's own dialog";
        world.app.deactivate();
        world.app.activate();
        say(level, code);
        world.run(PATIENCE);
        EXPECT_EQ(std::exchange(outcomes, {}), std::vector<std::string>{outcome});
    }
}
