#include "features/account/AccountWebView.hpp"

#include "kit/Screen.hpp"
#include "kit/Search.hpp"
#include "runtime/display/Fonts.hpp"

using namespace kelo;
using rt::make;

TEST(AccountWebView, HearsWhatItsPageSays) {
    kit::World world;
    rt::Fonts fonts;
    const rt::Rect area{0, 0, 1136, 640};
    kit::Screen screen(world, {area.width, area.height});
    auto tools = make<ToolsInterface>();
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
            world.run(50_ms);
        }
        EXPECT_EQ(heard, "/login/close /login/success/a%20b /login/success/ /debug/open ");
        EXPECT_EQ(view->isShowing(), !hasDebugTools) << "players see no log";
        view->destroy();
        EXPECT_FALSE(world.native.tools->webView);
        EXPECT_TRUE(screen.stage->top().children().empty());
    }
}

TEST(AccountWebView, ShowsTestersWhatItHasHeard) {
    kit::World world;
    rt::Fonts fonts;
    kit::Screen screen(world);
    rt::Container& top = screen.stage->top();
    auto view = make<HollinLoginNativeWebView>(make<ToolsInterface>(), true);
    view->load("http://localhost/login", {0, 0, 1136, 640});
    view->show();
    world.native.tools->navigate("client://action/login/success/#PAYLOAD=sesame");
    world.run(50_ms);
    auto tap = [&](const char* button) {
        screen.tap(kit::middleOf(*kit::find(top, button)));
        world.run(50_ms);
    };
    const std::string heard = "--> onMonitoredScheme: client://action/login/success/\n";
    tap("down");
    EXPECT_FALSE(kit::find(top, heard)) << "it lies behind the page";
    tap("log");
    EXPECT_FALSE(view->isShowing());
    EXPECT_TRUE(kit::find(top, heard)) << "without what signs the player in";
    screen.save("account-web-log");
    tap("up");
    EXPECT_FALSE(kit::find(top, heard)) << "the line before it is back";
    tap("down");
    view->show();
    EXPECT_FALSE(kit::find(top, heard)) << "the page is back";
}
