#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "kit/WholeApp.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "texture_ids.hpp"

using namespace kelo;

namespace {

struct LeaderboardsTest : kit::WholeApp {
    void signIn() {
        reachLogin();
        screen.tap("FACEBOOK");
        awaitScreen(GameState::LOBBY);
        world.run(3_s);
        lobby().proxy<OverlayProxy>().closeAll();
        world.run(1_s);
    }
    static std::string bestOf(const std::vector<server::Friend>& people) {
        return formatCoins(std::ranges::max(people, {}, &server::Friend::won).won);
    }
    static std::string bestFriend() { return bestOf(server::friends()); }
    static std::string champion() { return bestOf(server::champions()); }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, LeaderboardsTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(LeaderboardsTest, ShowTheBestFriendsAndTheWorld) {
    world.server.on("/Lobby", [this](rt::http::Request request) {
        request.address = "http://elsewhere/Lobby/amf";  // the pictures' addresses will have this host, too
        return kit::answerBy(*rules, request);
    });
    signIn();
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
    screen.tap(TextureId::SB_ICON_LEADERBOARD);
    awaitSight(bestFriend());
    save("leaderboard-friends");
    EXPECT_TRUE(screen.find("INVITE FRIENDS"));
    screen.tap("world");
    awaitSight(champion());
    save("leaderboard-world");
    EXPECT_FALSE(screen.find("INVITE FRIENDS"));
    screen.tap("close");
    world.run(1_s);
    EXPECT_FALSE(screen.find(champion()));
    auto isAskedFor = [&](std::string_view address) {
        return std::any_of(world.server.log.begin(), world.server.log.end(),
                           [&](const std::string& asked) { return asked.starts_with(address); });
    };
    EXPECT_TRUE(isAskedFor("https://elsewhere/graph/"));
    EXPECT_FALSE(isAskedFor("http://elsewhere/graph/"));

    lobby().send(NotesApplication::NAVIGATE_TO_PATH, "leaderboard/world");
    awaitSight(champion());
    EXPECT_FALSE(screen.find("INVITE FRIENDS"));
}

TEST_P(LeaderboardsTest, AreLoadedOnceAMinute) {
    int loads = 0;
    world.server.on("/Lobby", [&](auto& request) {
        loads += rt::amf::readMessage(request.body).target.find("Leader") != std::string::npos;
        return kit::answerBy(*rules, request);
    });
    signIn();
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);
    for (const auto& [pause, expected] : {std::pair{0_s, 1}, {0_s, 0}, {60_s, 1}}) {
        world.loop.sleep(pause);
        screen.tap(TextureId::SB_ICON_LEADERBOARD);
        awaitSight(bestFriend());
        screen.tap("close");
        world.run(1_s);
        EXPECT_EQ(std::exchange(loads, 0), expected);
    }
}

TEST_P(LeaderboardsTest, ShowFriendsOnceThePlayerAllowsIt) {
    world.native.social->player = "1002";
    signIn();
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);
    screen.tap(TextureId::SB_ICON_LEADERBOARD);
    world.run(1_s);
    save("leaderboard-asks");
    EXPECT_FALSE(screen.find(bestFriend()));
    screen.tap("SHOW FRIENDS");
    world.run(1_s);
    save("leaderboard-permission");
    screen.tap("SHOW FRIENDS");
    awaitSight(bestFriend());
    EXPECT_TRUE(screen.find("INVITE FRIENDS"));
}

TEST_P(LeaderboardsTest, TellWhenTheSessionCannotBeRenewedForThem) {
    signIn();
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);
    world.loop.sleep(60_s);
    rules->expireSessions();
    world.server.refuse("/Discovery/amf", 3);
    screen.tap(TextureId::SB_ICON_LEADERBOARD);
    awaitSight("OK");
    save("leaderboard-without-session");
    screen.tap("OK");
    world.run(2_s);
    EXPECT_FALSE(screen.find("OK"));
    screen.tap("world");
    awaitSight(champion());
}

TEST_P(LeaderboardsTest, EndNoLoginWhenTheirSessionCannotBeRenewed) {
    reachLogin();
    world.server.on("/Lobby", [this, isFirst = true](auto& request) mutable {
        const bool isBoard = rt::amf::readMessage(request.body).target == "GetLeaderBoardFriends";
        if (isBoard && std::exchange(isFirst, false)) {
            rules->expireSessions();
            world.server.refuse("/Discovery/amf", 3);
        }
        return kit::answerBy(*rules, request);
    });
    world.server.delay("/metadata/", 10_s);  // the login goes on meanwhile
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    awaitSight("OK");
    screen.tap("OK");
    world.run(2_s);
    EXPECT_TRUE(isIn(GameState::LOBBY));
}
