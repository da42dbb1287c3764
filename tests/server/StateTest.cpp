#include <sys/resource.h>

#include <csignal>
#include <filesystem>

#include "Client.hpp"
#include "common/contracts/Lobby.hpp"
#include "common/utils/Text.hpp"
#include "runtime/file/File.hpp"

using namespace kelo;
using namespace kelo::server;

// Tests what the server keeps after a restart, and what happens if it can't save that.
class StateTest : public testing::Test {
protected:
    Ref<Operator> start() { return rt::make<Operator>(Operator::Options{.state = file}); }
    static void end(Ref<Operator>& server) {
        server = nullptr;
        rt::Object::freeClosed();
    }

    kit::World world;
    const rt::Path folder = world.files.root / "state", file = folder / "players.db";
};

TEST_F(StateTest, RemembersPlayersSessionsAndTheirLastCalls) {
    auto server = start();
    Client ada{*server}, ben{*server, "device-2"};
    ada.signIn();
    ben.signIn();
    auto spin = ada.play("Spin", 4000, "call-1");
    end(server);

    server = start();
    Client again{*server};
    again.session = ada.session;
    EXPECT_EQ(again.play("Spin", 4000, "call-1")->RawResponse, spin->RawResponse);
    EXPECT_EQ(again.profile().Coins, spin->NewCoins) << "paid twice";
    again.session = ben.session;
    again.play("Spin", 4000, "call-1");
    EXPECT_EQ(again.profile().Coins, spin->NewCoins) << "somebody else's call of the same name";
    EXPECT_EQ(server->player("Slots|Android|device-2").profile->Xp, 40);
}

TEST_F(StateTest, RefusesWhatItCannotKeep) {
    auto server = start();
    Client ada{*server};
    ada.signIn();
    const double coins = ada.profile().Coins;
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit whole;
    getrlimit(RLIMIT_FSIZE, &whole);
    const rlimit full{0, whole.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);  // as on a full disk
    const auto asked = ada.request<GetPlayerCoinsRequest>();
    EXPECT_THROW(ada.play("Spin"), rt::Error);
    EXPECT_EQ(ada.call<GetPlayerCoinsResult>("GetPlayerCoins", asked)->Coins, coins) << "half a spin";
    setrlimit(RLIMIT_FSIZE, &whole);
    EXPECT_EQ(ada.play("Spin")->NewXp, 40);

    const auto named = ada.request<UpdatePlayerProfileRequest>({{"FirstName", std::string(900'000, 'x')}});
    EXPECT_THROW(ada.call<BaseResponse>("UpdatePlayerProfile", named), rt::Error);
    EXPECT_EQ(ada.profile().FirstName, "") << "it would slow down each spin";
}

TEST_F(StateTest, TakesOverThePlayersOfADocument) {
    const std::string document = R"({"lastNumber": 7, "sessions": [], "openGifts": null, "permissions": null,
        "players": [{"profile": {"CorvaneProfileId": "Slots|Facebook|1001", "ThirdPartyId": "tp-3", "Coins": 5,
                                 "Platform": "Facebook", "PlatformProfileId": "1001", "PlayerAchievements": [1]},
                     "vipPoints": 20, "claimedGifts": ["seed-gift-1"], "answers": [],
                     "purchases": [{"orderId": "1", "itemType": "coins", "quantity": 100, "price": 1}]}],
        "accounts": [{"id": "501", "email": "a@b.c", "tokens": [{"access": "a", "jws": "b", "until": 5}]}],
        "gifts": [{"token": "seed-gift-1", "type": "COINS", "sender": "Slots|Facebook|2001"}],
        "requests": [{"id": "R1_1001", "from": "2001", "to": "1001", "data": "{}", "created": 5}]})";
    ASSERT_FALSE(rt::file::write(folder / "players.json", rt::asBytes(document)));
    auto server = start();
    const Player& ada = server->player("Slots|Facebook|1001");
    EXPECT_EQ(ada.vipPoints, 20);
    EXPECT_EQ(ada.profile->PlayerAchievements.size(), AWARDS.size());
    EXPECT_EQ(server->state.purchases.find("1")->owner, "tp-3");
    EXPECT_EQ(server->state.claims.last()->owner, "tp-3");
    EXPECT_EQ(server->state.tokens.find("b")->account, "501");
    EXPECT_EQ(server->state.requests.count(), 1);
    EXPECT_EQ(server->state.gifts.count(), 1);
    Client(*server).signIn();
    EXPECT_EQ(server->player().profile->ThirdPartyId, "tp-4");

    end(server);
    EXPECT_EQ(start()->state.players.count(), 2) << "once";
}

TEST_F(StateTest, GoesOnWithWhatCanBeReadOfADamagedPlayer) {
    struct Damage {
        const char *where, *with;
        int level;
        double coins;
        int points;
    };
    for (const auto& [where, with, level, coins, points] :
         {Damage{R"("Coins":)", R"("Coins";)", 7, NEW_PLAYER_COINS, 0},  // not JSON any more
          {R"("cookies":null)", R"("cookies":1234)", 7, 5000, 20},       // JSON, but no list
          {R"({"profile":)", R"(["profile":)", 1, NEW_PLAYER_COINS, 0}}) {
        std::filesystem::remove_all(folder.text());
        auto server = start();
        Client ada{*server};
        ada.signIn();
        Player& player = server->player("Slots|Android|device-1");
        player.profile->Level = 7;
        player.profile->Coins = 5000;
        player.vipPoints = 20;
        ada.call<SetCookieResult>("SetCookie", ada.request<SetCookieRequest>());  // keeps these
        end(server);
        const std::string content = StringTools::replace(rt::asText(*rt::file::read(file)), where, with);
        ASSERT_FALSE(rt::file::write(file, rt::asBytes(content)));

        for (int run = 0; run < 2; ++run) {
            server = start();
            Client again{*server}, other{*server, "device-2"};
            other.signIn();
            const auto board = other.request<LeaderboardPeriodPagedRequest>({{"Index", 0}, {"Count", 1000}});
            EXPECT_EQ(other.call<GetLeaderBoardResult>("GetLeaderBoardWorldPage", board)->ErrorCode, 0);
            again.signIn();
            EXPECT_EQ(again.profile().Level, level) << with;
            EXPECT_EQ(again.profile().Coins, coins) << with;
            EXPECT_EQ(server->player("Slots|Android|device-1").vipPoints, points) << with;
            EXPECT_EQ(server->state.players.count(), 2) << with;
            end(server);
        }
    }
}

TEST_F(StateTest, StopsAtAFileThatItCannotRead) {
    auto server = start();
    for (int i = 0; i < 9; ++i) Client(*server, ("device-" + std::to_string(i)).c_str()).signIn();
    end(server);
    rt::Bytes half = *rt::file::read(file);
    half.resize(half.size() / 2);
    for (const auto& [name, content] : {std::pair{"players.db", rt::Bytes(5000, 7)},
                                        {"players.db", half},
                                        {"players.json", {'{', '}'}},
                                        {"players.json", {'[', '{'}}}) {
        std::filesystem::remove_all(folder.text());
        ASSERT_FALSE(rt::file::write(folder / name, content));
        EXPECT_THROW(start(), rt::Error) << name;
        EXPECT_THROW(start(), rt::Error) << name << ", again";
        EXPECT_EQ(*rt::file::read(folder / name), content);
    }
}
