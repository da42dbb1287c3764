#include "kit/World.hpp"
#include "model/machines/LoadManager.hpp"
#include "runtime/file/File.hpp"
#include "runtime/file/Folders.hpp"

using namespace kelo;

namespace {

struct LoadsTest : testing::Test {
    LoadsTest() {
        core.add(rt::make<CacheableLoadManagerProxy>());
        world.server.on("//s/", [](auto& request) {
            return kit::FakeServer::Answer{.body = request.address.substr(request.address.rfind('/') + 1)};
        });
    }
    rt::Ref<FileLoad> load(const std::string& name) {
        auto load = loads().load("https://s/" + name, file(name));
        load->sigComplete.add(ear.get(), [=, this] { heard += name + " "; });
        load->sigFailed.add(ear.get(),
                            [=, this](FileLoad& load) { heard += name + ": " + load.error->text() + " "; });
        return load;
    }
    std::string heardAfter(rt::Ms time = 100_ms) {
        for (int i = 0; i < 10; ++i) world.run(time / 10);
        return std::exchange(heard, {});
    }
    std::string stored(const std::string& name) {
        auto content = rt::file::read(file(name));
        return content ? std::string(rt::asText(*content)) : "none";
    }
    static rt::Path file(const std::string& name) { return rt::folders().storage / "loads" / name; }
    CacheableLoadManagerProxy& loads() { return core.proxy<CacheableLoadManagerProxy>(); }

    struct Ear : rt::Object {};
    kit::World world;
    rt::Core& core = rt::Core::get("lobby");
    rt::Ref<Ear> ear = rt::make<Ear>();
    std::string heard;
};

}  // namespace

TEST_F(LoadsTest, FilesComeOneAfterTheOther) {
    loads().setPaused(true);
    for (const char* name : {"a", "b", "c"}) load(name);
    EXPECT_EQ(loads().load("https://s/a", file("a")), loads().find("https://s/a")) << "and each only once";
    EXPECT_EQ(heardAfter(), "");
    loads().setPaused(false);
    EXPECT_EQ(heardAfter(), "a b c ");
    EXPECT_EQ(stored("b"), "b");
    EXPECT_FALSE(loads().find("https://s/b"));

    load("d");
    load("e");
    loads().load("https://s/urgent", file("urgent"), true)->sigComplete.add(ear.get(), [this] {
        heard += "urgent ";
    });
    EXPECT_EQ(heardAfter(), "d urgent e ");
}

TEST_F(LoadsTest, AFailureOrACancelLetsTheNextOneThroughAndKeepsTheOldFile) {
    rt::file::write(file("a"), rt::asBytes("old"));
    world.server.cutShort("//s/a");
    world.server.staySilent("//s/b");
    load("a");
    load("b");
    auto c = load("c");
    load("d");
    EXPECT_EQ(heardAfter().substr(0, 3), "a: ");
    EXPECT_EQ(stored("a"), "old");
    EXPECT_EQ(stored("a.tmp"), "none");
    EXPECT_EQ(heardAfter(14_s), "") << "b may still come";
    loads().cancel(*c);
    EXPECT_EQ(heardAfter(2_s), "b: Request to https://s/b timed out d ");
    EXPECT_EQ(stored("c"), "none");
    load("c");
    EXPECT_EQ(heardAfter(), "c ");
}

TEST_F(LoadsTest, AFileThatIsTooLongLeavesNothing) {
    world.server.on("long", [](auto&) {
        return kit::FakeServer::Answer{.body = std::string(rt::http::LARGEST_PICTURE + 1, ' ')};
    });
    load("long");
    EXPECT_EQ(heardAfter(), "long: Too long an answer from https://s/long ");
    EXPECT_TRUE(rt::file::list(file("long").parent()).empty());
}
