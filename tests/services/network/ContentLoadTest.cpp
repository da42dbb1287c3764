#include "kit/World.hpp"
#include "runtime/value/Json.hpp"
#include "services/loads/ContentLoad.hpp"

using namespace kelo;

namespace {

struct ContentLoadTest : testing::Test {
    std::string load(ContentRequest request = {.address = "https://content/offers", .player = "ada"}) {
        struct Ear : rt::Object {};
        auto ear = rt::make<Ear>();
        std::string heard;
        auto load = rt::make<ContentLoad<double>>(
            std::move(request), [](std::string_view text) { return rt::json::parse(text)["size"].toReal(); });
        load->sigComplete.add(ear.get(), [&](double size) { heard += "size " + std::to_string(int(size)); });
        load->sigError.add(ear.get(), [&](const std::string& error) { heard += error; });
        load->load();
        load = nullptr;  // it keeps itself alive
        world.run(30_s);
        return heard;
    }
    kit::World world;
};

}  // namespace

TEST_F(ContentLoadTest, ASilentServerIsAskedAgainAndADamagedAnswerIsTold) {
    auto answer = [](const char* body) {
        return [=](auto&) { return kit::FakeServer::Answer{.body = body}; };
    };
    world.server.on("offers", answer(R"({"size": 3})"));
    EXPECT_EQ(load(), "size 3");

    world.server.staySilent("offers", 3);
    EXPECT_EQ(load(), "size 3");
    const std::string last = world.server.log.back();
    EXPECT_NE(last.find("player=ImFkYSI%3D"), last.npos) << last;
    EXPECT_NE(last.find("timeout_retry=3"), last.npos) << last;
    EXPECT_EQ(last.find("timeout_retry=2"), last.npos) << last;

    world.server.staySilent("offers", 4);
    EXPECT_EQ(load(), "Request to https://content/offers timed out.");

    world.server.on("offers", answer("{"));
    EXPECT_EQ(load().substr(0, 15), "Parsing Error: ");

    world.server.on("offers", [](auto&) { return kit::FakeServer::Answer{.status = 404}; });
    const std::string error = load();  // it is logged
    EXPECT_TRUE(error.starts_with("Status 404 from https://content/offers?player=[secret]&")) << error;
}
