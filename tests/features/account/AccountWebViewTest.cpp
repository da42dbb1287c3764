#include "features/account/AccountWebView.hpp"

#include "kit/World.hpp"

using namespace kelo;
using rt::make;

TEST(AccountWebView, HearsWhatItsPageSays) {
    kit::World world;
    auto tools = make<ToolsInterface>();
    const rt::Rect area{0, 0, 1136, 640};
    for (bool hasDebugTools : {false, true}) {
        auto view = make<HollinLoginNativeWebView>(tools, hasDebugTools);
        std::string heard;
        view->sigLocationChange.add(&*view, [&](const MobileURI& address) {
            heard += address.path +
                     HollinLoginPaths::parseEncodedPayloadFromSuccessResponse(address).reveal() + " ";
        });
        view->load("http://localhost/login", area);
        EXPECT_FALSE(view->isShowing()) << "it loads out of sight";
        view->show();
        EXPECT_TRUE(view->isShowing());
        for (auto address : {"client://action/login/close", "client://action/login/success/#PAYLOAD=a%20b",
                             "client://action/login/success/#other", "client://action/debug/open"}) {
            world.native.tools->navigate(address);
            world.run(rt::Ms{50});
        }
        EXPECT_EQ(heard, "/login/close /login/success/a%20b /login/success/ /debug/open ");
        EXPECT_EQ(view->isShowing(), !hasDebugTools) << "players see no log";
        view->destroy();
        EXPECT_FALSE(world.native.tools->webView);
    }
}
