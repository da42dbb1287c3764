#include "services/console/ConsoleProxy.hpp"

#include "ConsoleTest.hpp"
#include "kit/Witness.hpp"
#include "services/console/HostPage.hpp"
#include "services/console/LobbyRequests.hpp"
#include "services/console/PlatformRequests.hpp"

using namespace kelo;

namespace {

// A platform that answers at once, unless `isSilent` is set.
struct Platform final : IPlatformAPI {
    explicit Platform(Ref<BaseMobilePlatformDetails> details) : IPlatformAPI(std::move(details)) {
        _currentUser = make<Q9PlatformCurrentUserVO>();
    }
    void initialise(const Value&, rt::Callback<Ref<Q9Error>> ready) override { ready({}); }
    void getAppUserFriends(Done<PlatformFriends> done) override {
        if (!isSilent) done(friends, {});
    }
    void getNonAppUserFriends(const std::vector<std::string>& excluded,
                              Done<InvitableFriends> done) override {
        done(InvitableFriends(std::vector(3 - excluded.size(), make<Q9PlatformInvitableFriendVO>())), {});
    }
    void getAppRequests(Done<ViralActions> done) override { done({make<Q9ViralActionVO>()}, {}); }
    void deleteAppRequestIds(const std::vector<std::string>& ids) override {
        for (auto& id : ids) deleted += id + " ";
    }
    PlatformFriends friends;
    bool isSilent = false;
    std::string deleted;
};

struct ConsoleProxyTest : ConsoleTest {
    ConsoleProxyTest() {
        witness
            ->hear(mvcplugins::NotesConsole::ERROR,
                   [](const Ref<Q9Error>& error) { return std::to_string(error->code()); })
            .hear(NotesPlatformData::PLATFORM_DATA_READY, "ready")
            .hear(NotesPlatformData::PLATFORM_STATE_UPATED, "state")
            .hear(NotesLoadingProgress::LOADER_PROGRESS, [](int percent) { return std::to_string(percent); })
            .hear(NotesLoadingProgress::LOADER_SET_BARBER_POLE_STATE, "pole");
        core.add(witness);
    }
    rt::Core& core = rt::Core::get("lobby");
    Ref<kit::Witness> witness = make<kit::Witness>();
};

}  // namespace

TEST_F(ConsoleProxyTest, PassesTheConsolesErrorsOn) {
    core.add(make<ConsoleProxy>(connection));
    connection->invokeRequest(make<RefreshSession>());
    EXPECT_EQ(witness->take(), "0 ");
    server.refuse("/Discovery", kit::FakeServer::ALWAYS);
    signIn("ada");
    world.run(12_s);
    EXPECT_EQ(witness->take(), "9003 ");
}

TEST_F(ConsoleProxyTest, ReadsTheSharedSettings) {
    auto proxy = make<ConsoleProxy>(connection);
    core.add(proxy);
    settings.set("empty", "").set("debug", " TRUE ");
    EXPECT_EQ(proxy->getExternalParameter("empty", "other"), "");
    EXPECT_EQ(proxy->getExternalParameter("missing", "other"), "other");
    EXPECT_TRUE(proxy->isDebug());
    settings.set("productionDeployment", "true");
    EXPECT_FALSE(proxy->isDebug());

    EXPECT_EQ(connection->serverProtocol() + connection->server(), "https://server");
    settings.set("zovavareruv", "peak").set("rootAssetAddress", "root/").set("versionFolders", "true");
    EXPECT_EQ(connection->server(), "peak");
    EXPECT_EQ(connection->rootAssetAddress(), "root/2.14.0/");
    EXPECT_THROW(connection->platformApplicationURL(), rt::Error);
}

TEST_F(ConsoleProxyTest, TellsWhenThereIsAPlatform) {
    auto proxy = make<mvcplugins::PlatformProxy>(connection);
    core.add(proxy);
    world.run(50_ms);
    EXPECT_EQ(witness->take(), "");
    connection->initialisePlatformAPI(guest("ada"));
    EXPECT_EQ(witness->take(), "ready ");
    connection->refreshGetAppRequests();
    EXPECT_EQ(witness->take(), "state ");
    proxy->reset();
    EXPECT_EQ(witness->take(), "") << "never inside the call";
    world.run(50_ms);
    EXPECT_EQ(witness->take(), "ready ");
    connection->resetPlatformAPI();
    proxy->reset();
    world.run(50_ms);
    EXPECT_EQ(witness->take(), "");
    EXPECT_FALSE(connection->platformType());
}

TEST_F(ConsoleProxyTest, DeletesTheAppRequestsThatWereDealtWith) {
    auto platform = make<Platform>(guest("ada"));
    console::core().proxy<console::PlatformProxy>().initialise(platform);
    auto proxy = make<mvcplugins::PlatformProxy>(connection);
    core.add(proxy);
    auto request = make<Q9ViralActionVO>();
    for (const char* id : {"1", "2"}) {
        request->requestId = id;
        proxy->addGarbageAppRequest(*request);
    }
    proxy->deleteAllGarbageAppRequests();
    proxy->deleteAllGarbageAppRequests();
    EXPECT_EQ(platform->deleted, "1 2 ");
}

TEST_F(ConsoleProxyTest, WhoPlaysKeepsTheirSessionWhileSomebodyElseSignsIn) {
    serve("SetCookie");
    signIn("ada");
    auto next = make<Platform>(guest("ben"));
    next->isSilent = true;  // it still loads the friends
    console::core().proxy<console::PlatformProxy>().initialise(next);
    expireSessions();
    ask(make<SetCookie>("a", "1"));
    world.run(50_ms);
    EXPECT_EQ(done, "ada:SetCookie ");
}

TEST_F(ConsoleProxyTest, FetchesWhatThePlatformKnowsAnew) {
    ask(make<FacebookRefreshAppRequests>());
    EXPECT_EQ(heard(), "complete-not ") << "nobody is there";

    auto platform = make<Platform>(guest("ada"));
    console::core().proxy<console::PlatformProxy>().initialise(platform);
    platform->friends = {make<Q9PlatformFriendVO>()};
    ask(make<FacebookRefreshAppUserFriendsRequest>());
    ask(make<FacebookRefreshNonAppUserFriendsRequest>(std::vector<std::string>{"1002"}));
    ask(make<FacebookRefreshAppRequests>());
    EXPECT_EQ(heard(), "complete complete complete ");
    EXPECT_EQ(connection->platformGetAppUserFriends().size(), 1u);
    EXPECT_EQ(connection->platformGetNonAppUserFriends().size(), 2u);
    EXPECT_EQ(connection->platformGetAppRequests().size(), 1u);

    platform->isSilent = true;
    ask(make<FacebookRefreshAppUserFriendsRequest>());
    EXPECT_EQ(heard(), "");
    connection->resetPlatformAPI();
    EXPECT_EQ(heard(), "complete-not ") << "whoever waits for it must hear";
}

TEST_F(ConsoleProxyTest, APagesLoadingBarNeverGoesBack) {
    auto bar = make<LoadingProgressProxy>(Value::map());
    core.add(bar);
    for (double percent : {40, 20, 100}) bar->setGameLoadProgress(percent);
    EXPECT_EQ(witness->take(), "40 40 pole ");

    auto shared = make<LoadingProgressProxy>(Value::map({{"consoleBootstrapPercent", "30"}}));
    core.add(shared);
    shared->setConsoleBootstrapProgress(50);
    world.run(3_s);
    EXPECT_NEAR(shared->progress(), 15, 0.2) << "two seconds for ten percent";
    world.run(4_s);
    EXPECT_EQ(shared->progress(), 30);
    shared->setGameBootstrapProgress(50);
    world.run(10_s);
    EXPECT_EQ(shared->progress(), 65);
}

TEST_F(ConsoleProxyTest, WhatAPageTellsWaitsForTheGame) {
    auto page = make<ExternalNotificationProxy>();
    console::core().add(page);
    connection->events.add(Q9GameEvent::EXTERNAL_NOTIFICATION, lobby.get(), &Lobby::hear);
    page->notifyExternalCommunication("shop", "{\"open\":true}");
    page->notifyExternalCommunication("shop", "{damaged");
    EXPECT_EQ(heard(), "");
    connection->onGameReady();
    page->notifyExternalCommunication("later", "");
    EXPECT_EQ(heard(), "externalNotification externalNotification ");
}
