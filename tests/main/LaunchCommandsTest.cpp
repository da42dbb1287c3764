#include "model/app/LaunchInfo.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "features/posts/OpenGifts.hpp"
#include "kit/World.hpp"
#include "main/LaunchCommands.hpp"
#include "runtime/value/Json.hpp"
#include "services/native/Register.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "services/network/FakeConnection.hpp"

using namespace kelo;

// The information of a launch is used only once. When the player comes back to the app later, it is gone.
TEST(LaunchInfo, IsReadOnce) {
    struct Case {
        // `sender` is the player who has sent the link.
        const char *address, *path, *campaign, *deepLink, *sender;
    };
    kit::World world;
    auto& core = rt::Core::get("lobby");
    registerNative(core);
    core.bind<CheckForLaunchInfoCommand>(NotesApplication::CHECK_FOR_LAUNCH_INFO);
    core.add(rt::make<ToolsExtProxy>());
    core.add(rt::make<LaunchInfoProxy>());
    core.add(rt::make<ConsoleProxy>(rt::make<FakeConnection>()));
    core.add(rt::make<OpenGiftProxy>());
    auto& info = core.proxy<LaunchInfoProxy>();
    for (auto [address, path, campaign, deepLink, sender] :
         {Case{"a.b://x/y?Ref=7%208&ogid=5", nullptr, nullptr, "x/y", "7 8"},
          {"ab://x/y/z?ref=1", nullptr, nullptr, "y/z", "1"},
          {"a.b://x/y", "vip/faq", nullptr, "vip/faq", nullptr},
          {"a.b://x/y?ogid=", nullptr, nullptr, "x/y", nullptr},
          {nullptr, "vip/faq", "spring", "vip/faq", nullptr},
          {"%%:?&=&", nullptr, nullptr, "%:", nullptr}}) {
        rt::Value launch = rt::Value::map();
        for (auto [name, value] :
             {std::pair{"launchUri", address}, {"deepLinkPath", path}, {"utmCampaign", campaign}})
            if (value) launch.set(name, value);
        const std::string text = rt::json::write(launch);
        world.native.tools->launched = launch;
        core.send(NotesApplication::CHECK_FOR_LAUNCH_INFO);
        EXPECT_EQ(info.consumeDeepLinkLaunchInfo(), deepLink) << text;
        EXPECT_EQ(info.forceRediscoveryForLaunchInfo(), bool(sender)) << text;
        if (sender) { EXPECT_EQ(info.getDiscoveryLaunchInfo()->at("ref"), sender); }
        EXPECT_EQ(info.hasUtmData(), bool(campaign)) << text;

        info.resetDiscoveryLaunchInfo();
        info.resetUtmData();
        core.send(NotesApplication::CHECK_FOR_LAUNCH_INFO);
        EXPECT_FALSE(info.hasDeepLinkLaunchInfo() || info.getDiscoveryLaunchInfo() || info.hasUtmData())
            << text;
    }
    EXPECT_EQ(core.proxy<OpenGiftProxy>().consumePendingOpenGiftId(), "5") << "no later link has brought one";
}
