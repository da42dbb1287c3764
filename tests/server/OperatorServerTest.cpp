#include "server/OperatorServer.hpp"

#include "runtime/net/Http.hpp"
#include "runtime/net/Network.hpp"

using namespace kelo::server;

TEST(OperatorServerTest, AnswersOnTheLoop) {
    struct Listener : rt::Object {};
    rt::Loop loop;
    rt::http::Network network(loop);
    auto listener = rt::make<Listener>();
    OperatorServer server({}), second({});
    ASSERT_TRUE(server.start());
    EXPECT_FALSE(second.start(server.port()));
    std::string address = "http://localhost:" + std::to_string(server.port());

    auto load = rt::http::load({.address = address + "/metadata/v3/local-app/"});
    load->sigFailed.once(listener.get(), [&] { loop.quit(); });
    load->sigComplete.once(listener.get(), [&] { loop.quit(); });
    loop.run();
    EXPECT_NE(rt::asText(load->body()).find(address + "/static/icons/"), std::string_view::npos);
}
