#include <filesystem>

#include "Client.hpp"
#include "common/contracts/Lobby.hpp"
#include "runtime/file/File.hpp"

using namespace kelo;
using namespace kelo::server;

// What outlasts a run of the server, and what happens when it cannot.
class StateTest : public testing::Test {
protected:
    Ref<Operator> start() { return rt::make<Operator>(Operator::Options{.state = file}); }
    std::string content() { return std::string(rt::asText(*rt::file::read(file))); }

    kit::World world;
    const rt::Path folder = world.files.root / "state", file = folder / "players.json";
};

TEST_F(StateTest, RemembersPlayersSessionsAndTheirLastCalls) {
    auto server = start();
    Client ada{*server}, ben{*server, "device-2"};
    ada.signIn();
    ben.signIn();
    auto spin = ada.play("Spin", 4000, "call-1");

    auto next = start();
    Client again{*next};
    again.session = ada.session;
    EXPECT_EQ(again.play("Spin", 4000, "call-1")->RawResponse, spin->RawResponse);
    EXPECT_EQ(again.profile().Coins, spin->NewCoins) << "paid twice";
    again.session = ben.session;
    again.play("Spin", 4000, "call-1");
    EXPECT_EQ(again.profile().Coins, spin->NewCoins) << "somebody else's call of the same name";
    EXPECT_EQ(next->player("Slots|Android|device-2").profile->Xp, 40);
}

TEST_F(StateTest, RefusesWhatItCannotKeep) {
    auto server = start();
    Client ada{*server};
    ada.signIn();
    std::filesystem::remove_all(folder.text());
    ASSERT_FALSE(rt::file::write(folder, {}));  // now nothing can be written below it
    EXPECT_EQ(server->answer({.isPost = true, .address = "/local/app-requests"}).status, 400);
    EXPECT_THROW(ada.play("Spin"), rt::Error);
    EXPECT_EQ(ada.profile().Xp, 0) << "half a spin";
    EXPECT_TRUE(
        ada.call<GetPlayerCoinsResult>("GetPlayerCoins", ada.request<GetPlayerCoinsRequest>())->Coins);
    EXPECT_THROW(start(), rt::Error);
}

TEST_F(StateTest, PutsOnlyADamagedFileAside) {
    ASSERT_FALSE(rt::file::write(file, rt::asBytes("{\"players\": [{")));
    EXPECT_TRUE(Client(*start()).signIn()->IsNewUserProfile);
    EXPECT_TRUE(rt::file::exists(file.neighbour(".damaged")));

    for (const char* other : {"[1]", "{\"name\": \"somebody's settings\"}"}) {
        ASSERT_FALSE(rt::file::write(file, rt::asBytes(other)));
        EXPECT_THROW(start(), rt::Error) << other;
        EXPECT_EQ(content(), other);
    }
    std::filesystem::remove(file.text());
    ASSERT_FALSE(rt::file::makeFolder(file));  // which cannot be read
    EXPECT_THROW(start(), rt::Error);
    EXPECT_TRUE(std::filesystem::is_directory(file.text()));
}
