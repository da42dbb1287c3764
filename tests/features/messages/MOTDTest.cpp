#include "model/offers/MOTD.hpp"

#include <set>

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Text.hpp"
#include "features/login/LoginCommands.hpp"
#include "features/social/Permissions.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

struct MessagesOfTheDay : kit::WholeApp {
    MessagesOfTheDay() {
        auto withFiles = rt::make<server::Operator>(server::Operator::Options{});
        world.server.on("/motd/", [=](auto& request) { return kit::answerBy(*withFiles, request); });
    }
    void signInAgain(const char* button = "guest") {
        lobby().proxy<OverlayProxy>().closeAll();  // closes what the message has opened
        lobby().send(rt::Notification(PlatformNotes::of(lobby().proxy<MobileSessionProxy>()).logout, {}));
        awaitScreen(GameState::LOGIN);
        screen.tap(button);
        awaitScreen(GameState::LOBBY);
        world.run(3_s);
    }
    bool showsMessage() { return screen.find("message"); }
    void tap(const std::string& button) {
        screen.tap(button);
        world.run(3_s);  // the next pop-up comes after the coins
    }
};

}  // namespace

TEST_P(MessagesOfTheDay, ComeWithTheSecondVisitAndLeadIntoTheApp) {
    reachLobby();
    world.run(3_s);
    EXPECT_FALSE(showsMessage()) << "a new player has enough to see";

    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesApplication::NAVIGATE_TO_PATH, [](const std::string& path) { return path; })
        .hear(NotesPayment::OPEN_PAYMENT_OFFERS, "store")
        .hear(NotesApplication::EXECUTE_MOTD_CLICK_NOTIFICATION,
              [](const Ref<IControlMessage>& message) { return message->id; });
    lobby().add(witness);
    std::set<std::string> seen;
    for (int day = 0; day < 3; ++day) {
        if (day) world.loop.jumpWallClock(24 * 3600_s);
        signInAgain();
        if (day) tap("COLLECT");  // the day's prize comes first
        save("message-" + std::to_string(day));
        ASSERT_TRUE(showsMessage());
        tap("message");
        seen.insert(witness->take());
        EXPECT_FALSE(showsMessage()) << "one a day";
    }
    EXPECT_EQ(seen, (std::set<std::string>{"/slot/honeyhollow honey-hollow ", "store full-vault ",
                                           "store welcome-back "}));

    signInAgain();
    EXPECT_FALSE(showsMessage()) << "once a day";
    const auto tiles = lobby().proxy<MOTDProxy>().getActiveMessages(ControlMessageImageType::LOBBY);
    ASSERT_EQ(tiles.size(), 1u);
    save("lobby-message");
    if (isPhone)
        EXPECT_FALSE(screen.find(tiles[0]->getHash())) << "phones have no room for it";
    else {
        tap(tiles[0]->getHash());
        EXPECT_EQ(witness->take(), "vip-tile ");
    }
}

TEST_P(MessagesOfTheDay, LoadThePictureOfATileOnlyWhenItIsNew) {
    const std::filesystem::path files = (rt::folders().temp / "static").text(),
                                picture = files / "motd/vip_half.png";
    std::filesystem::create_directories(picture.parent_path());
    std::filesystem::copy(std::filesystem::path(server::builtFiles().text()) / "motd/vip_half.png", picture);
    rules = rt::make<server::Operator>(
        server::Operator::Options{.files = rt::Path(files.string()), .welcomesPlayers = false});
    auto loadsInTwoStarts = [this] {
        world.server.log.clear();
        for (int start = 0; start < 2; ++start) {
            reachLobby();
            world.run(5_s);
            save("tile-of-a-message");
            endApp();
            world.run(1_s);
        }
        return std::ranges::count_if(world.server.log, [](const std::string& address) {
            return address.find("vip_half") != address.npos;
        });
    };
    const int once = isPhone ? 0 : 1;  // phones have no such tiles
    EXPECT_EQ(loadsInTwoStarts(), once);
    std::filesystem::last_write_time(picture, {});
    EXPECT_EQ(loadsInTwoStarts(), once) << "the picture has changed";
}

TEST_P(MessagesOfTheDay, AreNotOwedToTheNextPlayer) {
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    signInAgain("FACEBOOK");
    EXPECT_FALSE(showsMessage()) << "there are gifts to accept first";
    signInAgain();
    EXPECT_FALSE(showsMessage()) << "the guest is new";
}

TEST_P(MessagesOfTheDay, ComeAfterAnAbsenceButNotAfterTheNetworksDialog) {
    world.server.on("/content/", [this](auto& request) {
        auto answer = kit::answerBy(*rules, request);
        answer.body = StringTools::replace(answer.body, R"("DisplayFrequency":1)", R"("DisplayFrequency":0)");
        return answer;
    });
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    signInAgain("FACEBOOK");
    lobby().proxy<OverlayProxy>().closeAll();  // the gifts
    world.run(3_s);
    for (const bool isCovered : {true, false}) {
        lobby().proxy<OverlayProxy>().closeAll();
        lobby().send(NotesShowSlotsOverlay::SHOW_PERMISSIONS_REQUEST_OVERLAY,
                     PermissionsRequestViewModel{{"email"}, "permissions.email"});
        world.run(1_s);
        if (isCovered) world.server.delay("/local/permissions", 200_s);
        tap("SHARE EMAIL");
        app->deactivate();
        world.loop.sleep(121_s);
        app->activate();
        world.run(3_s);
        EXPECT_EQ(showsMessage(), !isCovered);
    }
}

INSTANTIATE_TEST_SUITE_P(Layouts, MessagesOfTheDay, kit::LAYOUTS, kit::nameOfLayout);

TEST(Messages, ThoseWithoutAPictureForThePlayerAreLeftOut) {
    kit::World world;
    const char* document = R"({"ResponseData": {"Messages": [
        {"Id": "both", "Placement": "Popup", "Images": {"en": {"FullSize": "e"}, "de": {"FullSize": "d"}}},
        {"Id": "english", "Placement": "Lobby", "Images": {"en": {"FullSize": "e"}}},
        {"Id": "any size", "Placement": "Popup", "Images": {"de": {"url": "u", "width": 901, "height": 5}}},
        {"Id": "french", "Placement": "Popup", "Images": {"fr": {"FullSize": "f"}}},
        {"Id": "elsewhere", "Placement": "Moon", "Images": {"en": {"FullSize": "e"}}}, 7]}})";
    std::string read;
    for (const auto& message : QuarryV6MOTDJsonParser("DE").parse(document).messages)
        read += message->id + ":" + message->getImageUrl() + " ";
    EXPECT_EQ(read, "both:d english:e any size:u=s901 ");

    const char* fromGameControl = R"({"messages": [{"id": "new", "placement": "Popup", "click_url": "/vip",
        "images": {"en": {"url": "u", "width": 9, "height": 5}}}]})";
    const auto messages = QuarryV6MOTDJsonParser("DE", true).parse(fromGameControl).messages;
    ASSERT_EQ(messages.size(), 1u);
    EXPECT_EQ(messages[0]->clickAddress + " " + messages[0]->getImageUrl(), "/vip u=s9");
    for (const char* damaged : {"", "[]", R"({"ResponseData": 3})"})
        EXPECT_TRUE(QuarryV6MOTDJsonParser("EN").parse(damaged).messages.empty()) << damaged;
}
