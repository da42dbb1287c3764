#include "kit/World.hpp"
#include "services/platform/FacebookServices.hpp"

using namespace kelo;

TEST(FacebookLogout, HasOneOutcomeWhateverTheDeviceSays) {
    struct Case {
        const char *level, *code, *outcome;
    };
    constexpr const char* FAILED = "FacebookLogoutService::Facebook logout unsuccessful ";
    for (auto [level, code, outcome] : {Case{"LEVEL_CLOSED", "SESSION_CLOSED", "closed"},
                                        {"LEVEL_OPENED", "again", "[again]"},
                                        {"LEVEL_ERROR", "no network", "[no network]"},
                                        {"LEVEL_KEY_ACCESS_TOKEN", "word-1", "[signed in again]"},
                                        {nullptr, nullptr, "[no answer]"}}) {
        kit::World world;
        rt::Core& core = rt::Core::get("lobby");
        core.add(rt::make<FacebookExtProxy>(false));
        core.provide<IFacebookLogoutService, FacebookLogoutService>();
        world.native.social->answer("logout");
        std::vector<std::string> outcomes;
        auto service = core.service<IFacebookLogoutService>();
        service->sigComplete.add(&core, [&](const FacebookLogoutOutcome& end) {
            outcomes.push_back(end.success() ? "closed" : end.error->text());
        });
        service->logout();
        if (level) world.native.social->status(std::string("com.hollin.android.ext.fb.") + level, code);
        world.run(rt::Ms{FacebookLogoutService::PATIENCE.count + 100});
        const std::string expected = outcome[0] == '[' ? std::string(FAILED) + outcome : outcome;
        EXPECT_EQ(outcomes, std::vector{expected});
    }
}
