#include "services/console/ConsoleTest.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"

using namespace kelo;

namespace {

// Tests the lobby's calls with the real console.
struct GameSessionTest : ConsoleTest {
    GameSessionTest() {
        core.add(make<AMFServiceProxy>(connection));
        core.proxy<AMFServiceProxy>().connect("https://server/Slots/amf");
        serve("MetadataCollectAllocation");
        play("ada");
    }
    void play(const std::string& player) {
        signIn(player);
        factory = make<ServiceDelegateFactory>(connection->session(), 1);
        discoveries = 0;
    }
    void callTenTimes() {
        for (int i = 0; i < 10; ++i) {
            auto call = factory->allocation().collectAllocationRequest("");
            call->sigComplete.add(lobby.get(),
                                  [this](ServiceDelegate& call) { ++(call.success() ? good : failed); });
            core.proxy<AMFServiceProxy>().invoke(call);
        }
    }
    rt::Core& core = rt::Core::get("lobby");
    Ref<ServiceDelegateFactory> factory;
    int good = 0, failed = 0;
};

}  // namespace

TEST_F(GameSessionTest, OneRenewalServesTenCalls) {
    expireSessions();
    server.delay("/Slots", 2_s, 5);
    callTenTimes();
    world.run(3_s);
    EXPECT_EQ(good, 10);
    EXPECT_EQ(discoveries, 1);
}

TEST_F(GameSessionTest, TheNextPlayerInheritsNothing) {
    expireSessions();
    server.staySilent("/Discovery");
    callTenTimes();
    world.run(1_s);
    logOut();
    EXPECT_EQ(failed, 10);
    play("ben");
    world.run(60_s);
    EXPECT_EQ(done, "");
    callTenTimes();
    world.run(1_s);
    EXPECT_EQ(good, 10);
    EXPECT_EQ(done.find("ada:"), done.npos);
}
