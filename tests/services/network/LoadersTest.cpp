#include "kit/World.hpp"
#include "services/network/FileLoaders.hpp"

using namespace kelo;
using namespace rt;

namespace {

struct LoadersTest : testing::Test {
    struct Ear : Object {
        std::string heard;
    };

    template <class L>
    void listen(Ref<L> loader) {
        loader->sigComplete.add(ear.get(), [this] { ear->heard += "complete "; });
        loader->sigFailed.add(ear.get(), [this](const LoadError& error) { ear->heard += error.text; });
    }
    std::string heard() { return std::exchange(ear->heard, {}); }
    std::vector<std::string> asked() { return std::exchange(world.server.log, {}); }

    kit::World world;
    Ref<Ear> ear = make<Ear>();
};

}  // namespace

TEST_F(LoadersTest, RetriesAreMarkedAndOnlyTheLastFailureIsReported) {
    const std::pair<http::Request, const char*> cases[] = {
        {{.address = "https://s/a"}, "https://s/a?kelo_retry="},
        {{.address = "https://s/a?b=1"}, "https://s/a?b=1&kelo_retry="},
        {{.address = "https://s/a", .variables = {{"b", "1"}}}, "https://s/a?b=1&kelo_retry="},
        {{.address = "https://s/a", .method = http::Method::post, .variables = {{"b", "1"}}},
         "https://s/a?kelo_retry="},
    };
    for (auto& [request, retry] : cases) {
        auto loader = make<CooldownURLLoader>();
        listen(loader);
        world.server.refuse("//s/a", 4);
        loader->load(request);
        for (auto [wait, count] :
             {std::pair{740_ms, 1u}, {20_ms, 2u}, {1200_ms, 2u}, {60_ms, 3u}, {1900_ms, 3u}}) {
            world.run(wait);
            EXPECT_EQ(world.server.log.size(), count);
        }
        EXPECT_EQ(heard(), "");
        world.run(100_ms);
        EXPECT_EQ(heard(), "refused");
        auto all = asked();
        ASSERT_EQ(all.size(), 4u);
        for (int i : {1, 2, 3}) EXPECT_EQ(all[i], retry + std::to_string(i));
    }
}

TEST_F(LoadersTest, APostThatMayHaveArrivedIsNotRepeated) {
    world.server.on("//s/a", [](auto&) { return kit::FakeServer::Answer{}; });
    for (auto [method, times] : {std::pair{http::Method::get, 2u}, {http::Method::post, 1u}}) {
        world.server.cutShort("//s/a");
        make<CooldownURLLoader>()->load({.address = "https://s/a", .method = method});
        world.run(5_s);
        EXPECT_EQ(asked().size(), times);
    }
}

TEST_F(LoadersTest, SilenceEndsALoadAtOnceButSlownessDoesNot) {
    auto silent = make<CooldownURLLoader>();
    listen(silent);
    world.server.staySilent("silent");
    silent->load({.address = "https://s/silent"});
    world.run(14900_ms);
    EXPECT_EQ(heard(), "");
    world.run(200_ms);
    EXPECT_EQ(heard(), "Request to https://s/silent timed out.");
    EXPECT_EQ(asked().size(), 1u);

    struct Slow : http::Transport {
        void send(const Ref<http::Load>& load, const http::Request&) override { this->load = load; }
        void cancel(http::Load&) override {}
        void forgetCookies() override {}
        Ref<http::Load> load;
    } transport;
    auto slow = make<CooldownURLLoader>();
    listen(slow);
    slow->load({.address = "https://s/slow"});
    transport.load->answered(200, 0, {});
    for (int i = 0; i < 5; ++i) {
        transport.load->received(asBytes("more "));
        world.run(14_s);
    }
    transport.load->ended();
    world.run(10_ms);
    EXPECT_EQ(heard(), "complete ");
    EXPECT_EQ(slow->data().size(), 25u);
}

// Devices cut off the network of an app in the background.
TEST_F(LoadersTest, AnAbsenceEndsNoLoad) {
    for (auto cutOff : {&kit::FakeServer::refuse, &kit::FakeServer::staySilent}) {
        (world.server.*cutOff)("//s/a", kit::FakeServer::ALWAYS);
        auto loader = make<CooldownURLLoader>();
        listen(loader);
        loader->load({.address = "https://s/a"});
        world.app.deactivate();
        world.run(60_s);
        world.server.mend();
        world.server.on("//s/a", [](auto&) { return kit::FakeServer::Answer{}; });
        world.app.activate();
        world.run(1_s);
        EXPECT_EQ(heard(), "complete ");
    }
}

TEST_F(LoadersTest, PicturesAreTriedFourTimesAndSecurityErrorsOnce) {
    auto load = [&](const char* address) {
        auto loader = make<ModuleLoader>();
        listen(loader);
        loader->load(address);
    };
    world.server.refuse("tile", 3);
    world.server.staySilent("tile");
    load("https://s/tile.png");
    world.run(5_s);
    EXPECT_EQ(asked().size(), 3u) << "there are pauses in between";
    world.run(17_s);
    EXPECT_EQ(heard(), "Gave up after 4 attempts on https://s/tile.png.  Error: Timeout after 15000 ms");
    EXPECT_EQ(asked().size(), 1u);

    load("file:///tile.png");
    world.run(10_ms);
    EXPECT_EQ(heard(), "Not a web address: file:///tile.png");
}

TEST_F(LoadersTest, XmlMustBeWellFormed) {
    std::string body;
    world.server.on("texts", [&](auto&) { return kit::FakeServer::Answer{.body = body}; });
    for (auto [text, result] : {std::pair{"<a><b/></a>", true}, {"<a><b></a>", false}, {"", false}}) {
        body = text;
        auto loader = make<XMLLoader>();
        listen(loader);
        loader->load("https://s/texts.xml");
        world.run(10_ms);
        EXPECT_EQ(heard() == "complete ", result) << text;
    }
}
