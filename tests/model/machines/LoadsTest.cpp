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

TEST_F(LoadsTest, ARefusalOrACancelLetsTheNextOneThroughAndKeepsTheOldFile) {
    rt::file::write(file("a"), rt::asBytes("old"));
    world.server.on("//s/a", [](auto&) { return kit::FakeServer::Answer{.status = 404}; });
    load("a");
    auto b = load("b");
    load("c");
    world.server.staySilent("//s/b");
    EXPECT_EQ(heardAfter(), "a: Status 404 from https://s/a ");
    EXPECT_EQ(stored("a"), "old");
    loads().cancel(*b);
    EXPECT_EQ(heardAfter(), "c ");
    EXPECT_EQ(stored("b"), "none");
    load("b");
    EXPECT_EQ(heardAfter(), "b ");
}

// Devices cut off the network of an app in the background.
TEST_F(LoadsTest, AGapOfAMinuteOrAnAbsenceOnlyDelaysThem) {
    for (const bool isAway : {false, true}) {
        if (isAway) world.app.deactivate();
        world.server.cutShort("//s/", kit::FakeServer::ALWAYS);
        load("a");
        load("b");
        EXPECT_EQ(heardAfter(isAway ? 3600_s : 58_s), "");
        EXPECT_EQ(stored("a.tmp"), "none");
        world.server.mend();
        world.app.activate();
        EXPECT_EQ(heardAfter(5_s), "a b ");
    }
}

TEST_F(LoadsTest, SeveralAbsencesEndNoDownload) {
    world.server.staySilent("//s/", kit::FakeServer::ALWAYS);
    load("a");
    for (int absences = 0; absences < 3; ++absences) {
        EXPECT_EQ(heardAfter(10_s), "");
        world.app.deactivate();
        EXPECT_EQ(heardAfter(100_s), "");
        if (absences == 2) world.server.mend();
        world.app.activate();
    }
    EXPECT_EQ(heardAfter(5_s), "a ");
}

TEST_F(LoadsTest, AServerThatIsOutOfReachHardlyDelaysTheOthers) {
    world.server.on("//other/", [](auto&) { return kit::FakeServer::Answer{}; });
    world.server.refuse("//s/", kit::FakeServer::ALWAYS);
    load("a");
    load("b");
    loads().load("https://other/c", file("c"))->sigComplete.add(ear.get(), [this] { heard += "c "; });
    EXPECT_EQ(heardAfter(5_s), "c ");
    EXPECT_EQ(heardAfter(150_s), "a: refused b: refused ");
}

TEST_F(LoadsTest, AFileThatIsTooLongLeavesNothing) {
    world.server.on("long", [](auto&) {
        return kit::FakeServer::Answer{.body = std::string(rt::http::LARGEST_PICTURE + 1, ' ')};
    });
    load("long");
    EXPECT_EQ(heardAfter(), "long: Too long an answer from https://s/long ");
    EXPECT_TRUE(rt::file::list(file("long").parent()).empty());
}
