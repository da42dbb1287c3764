#include "features/login/LoginScreen.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "kit/Search.hpp"
#include "kit/ViewTest.hpp"
#include "kit/Witness.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/app/DeviceProxy.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/network/FakeConnection.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/screen/Background.hpp"
#include "shell/skin/Splash.hpp"

using namespace kelo;
using rt::make;

namespace {

struct LoginScreenTest : kit::ViewTest {
    LoginScreenTest() {
        core.add(make<DeviceProxy>());
        core.add(make<ApplicationStatusProxy>());
        core.add(make<MobileCachedDataProxy>());
        core.add(make<mvcplugins::PlatformProxy>(connection));
        core.add(make<MobileSessionProxy>(connection));
        witness->hear(NotesFacebook::FACEBOOK_LOGIN, "facebook")
            .hear(NotesHollin::HOLLIN_AUTHENTICATE, "account")
            .hear(NotesGuest::GUEST_LOGIN, "guest")
            .hear(NotesShowSlotsOverlay::SHOW_NON_FATAL_ERROR_OVERLAY, [](const Ref<NonFatalErrorVO>& error) {
                EXPECT_EQ(error->onCloseNotificationName, NotesViewState::GO_TO_LOGIN_SCREEN.name);
                return error->messageLocaleKey;
            });
        core.add(witness);
        core.proxy<DeviceProxy>().setLayout(GetParam());
        kit::install();
        registerSplashTextures(*assets->assetPack, GetParam());
        screen.root().add(make<ApplicationBackground>(assets->assetPack, size));
    }
    void open() {  // as the root view does
        if (shown) shown->close();
        auto mediator = make<LoginScreenMediator>(*assets);
        shown = mediator->screen;
        shown->applicationWidth = int(size.width);
        shown->applicationHeight = int(size.height);
        screen.root().add(*shown);
        core.add(mediator);
        world.run(1_s);  // until it has come in
    }
    rt::Ref<FakeConnection> connection = make<FakeConnection>();
    rt::Ref<AbstractGameScreen> shown;
    rt::Ref<kit::Witness> witness = make<kit::Witness>();
};

constexpr const char* BADGE = "This is what you\ndid last time";

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, LoginScreenTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(LoginScreenTest, TakesOneChoice) {
    for (auto [label, heard] : {std::pair{"FACEBOOK", "facebook "}, {"EMAIL", "account "}}) {
        open();
        screen.tap(label);
        screen.tap("PLAY AS GUEST");
        EXPECT_EQ(witness->take(), heard);
    }
}

TEST_P(LoginScreenTest, TellsThatThereIsNoNetwork) {
    core.proxy<ApplicationStatusProxy>().signalStrength = {};
    open();
    screen.tap("PLAY AS GUEST");
    EXPECT_EQ(witness->take(), "_fatalErrorServiceConnection ");
}

TEST_P(LoginScreenTest, MarksTheLastWayIn) {
    for (auto [last, beside] : {std::pair{"1", "FACEBOOK"}, {"2", "EMAIL"}, {"0", ""}, {"", ""}}) {
        core.proxy<MobileCachedDataProxy>().store(CachedSetting::LAST_SUCCESSFUL_LOGIN_PLATFORM_TYPE, last);
        open();
        save("login-last-" + std::string(last));
        rt::Node* badge = screen.find(BADGE);
        ASSERT_EQ(bool(badge), bool(*beside)) << last;
        if (badge) {
            rt::Point label = kit::middleOf(*screen.find(beside));
            EXPECT_NEAR(kit::middleOf(*badge).y, label.y, 6);
            EXPECT_LT(kit::middleOf(*badge).x, label.x);
        }
    }
}

TEST_P(LoginScreenTest, ShowsHowFarTheLoginIs) {
    open();
    core.send(NotesViewState::SET_LOGIN_SCREEN_LOADING, LoginPlatformType::GUEST);
    world.run(300_ms);
    save("login-loading");
    EXPECT_FALSE(screen.find("PLAY AS GUEST"));
    core.send(NotesGuest::GUEST_LOGIN_COMPLETE);
    world.run(300_ms);
    EXPECT_FALSE(screen.find("Logged in as Guest")) << "the server has not said so yet";
    connection->login = getDiscoveryPlatform(LoginPlatformType::GUEST, Q9PaymentPlatform::GOOGLE_PLAY);
    core.send(NotesApplication::BOOTSTRAP_APPLICATION);
    world.run(300_ms);
    save("login-welcome");
    EXPECT_TRUE(screen.find("Logged in as Guest"));
}

TEST_P(LoginScreenTest, GreetsFacebookPlayersWithTheirPicture) {
    struct Case {
        const char *name, *picture;
    };
    std::vector<std::uint32_t> shown;
    const std::string file(
        rt::asText(*rt::file::read(pictures().parent() / "embedded" / "loginBackground.png")));
    world.server.on("ada.png", [&](auto&) { return kit::FakeServer::Answer{.body = file}; });
    world.server.on("damaged.png", [](auto&) { return kit::FakeServer::Answer{.body = "no picture"}; });
    open();
    for (auto [name, picture] :
         {Case{"Ada", "https://social/ada.png"},
          {"Bartholomew Featherstonehaugh-Cholmondeley", "https://social/damaged.png"}}) {
        connection->user->firstName = name;
        connection->user->picSquare = picture;
        core.send(NotesFacebook::FACEBOOK_LOGIN_COMPLETE);
        world.run(600_ms);
        save("login-welcome-" + std::string(name).substr(0, 3));
        auto* welcome = dynamic_cast<rt::Text*>(screen.find("Welcome " + std::string(name)));
        ASSERT_TRUE(welcome);
        EXPECT_LE(welcome->textBounds().height, welcome->height()) << "it shrinks to fit its line";
        rt::Point middle = kit::middleOf(*welcome);
        EXPECT_EQ(middle.x, size.width / 2);
        shown.push_back(screen.colourAt({middle.x, middle.y + 80}));
    }
    EXPECT_NE(shown[0], shown[1]) << "a silhouette stands for the damaged one";
}
