#include "common/contracts/Game.hpp"
#include "desktop/StandIns.hpp"
#include "kit/FakeApp.hpp"
#include "kit/FreshFolders.hpp"
#include "runtime/net/Network.hpp"
#include "server/OperatorServer.hpp"
#include "services/console/Console.hpp"
#include "services/console/Request.hpp"
#include "services/console/ServiceDelegate.hpp"
#include "services/platform/Guest.hpp"

using namespace kelo;
using rt::make;

namespace {

// The console and the operator's server, over real sockets and in real time.
struct LoopbackTest : testing::Test {
    LoopbackTest() {
        startServer();
        connection = console::start(Value::map({{"server", "localhost:" + std::to_string(server.port())},
                                                {"serverProtocol", "http://"},
                                                {"id_prefix", "Slots"}}));
    }
    ~LoopbackTest() override { console::core().close(); }

    void startServer() {
        EXPECT_TRUE(server.start());
        service->connect("http://localhost:" + std::to_string(server.port()) + "/Slots/amf");
    }
    void signIn() {
        connection->initialisePlatformAPI(guest("device-1"));
        auto request = make<RefreshSession>();
        request->events.add(Q9GameEvent::COMPLETE, ear.get(), &Ear::complete);
        connection->invokeRequest(request);
        loop.run();
    }
    void collectBonus() {
        auto request = make<MetadataCollectAllocationRequest>();
        request->GameSpecificationVersion = server::GAME_VERSION;
        request->Session = connection->session();
        auto call = make<ServiceDelegate>("MetadataCollectAllocation", request);
        call->sigComplete.add(ear.get(), [this](ServiceDelegate& call) {
            if (call.outcome() == ServiceDelegate::Outcome::answered) ++(call.success() ? paid : refused);
            if (--open == 0) loop.quit();
        });
        ++open;
        call->send(service, connection);
    }

    struct Ear : rt::Object {
        void complete(Q9GameEvent&) { rt::loop().quit(); }
    };
    kit::FreshFolders files;
    rt::Loop loop;
    rt::http::Network network{loop};
    Ref<kit::FakeApp> app = make<kit::FakeApp>();
    rt::StandIns native{"http://localhost", 0};
    server::OperatorServer server{{}};
    Ref<IQ9MobileConnection> connection;
    Ref<rt::Remoting> service = make<rt::Remoting>();
    Ref<Ear> ear = make<Ear>();
    int open = 0, paid = 0, refused = 0;
};

}  // namespace

TEST_F(LoopbackTest, TenCallsOutliveTheirSessionAndTheirServer) {
    signIn();
    ASSERT_TRUE(connection->session());
    server.rules->expireSessions();
    for (int i = 0; i < 10; ++i) collectBonus();
    loop.run();
    EXPECT_EQ(paid, 1);
    EXPECT_EQ(refused, 9) << "too early for another one";
    EXPECT_EQ(server.rules->state.sessions.count(), 1) << "renewed once for all";

    server.stop();
    for (int i = 0; i < 10; ++i) collectBonus();
    startServer();  // the calls are already on their way to the old one
    loop.run();
    EXPECT_EQ(refused, 19) << "asked again when it is back";
}
