#include "runtime/store/SecretStore.hpp"

#include <sys/resource.h>

#include <cerrno>
#include <filesystem>

#include "kit/World.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/store/DeviceId.hpp"
#include "runtime/store/StoreFile.hpp"

using namespace rt;

namespace {

std::string s_logged;

// While this object exists, the process can't open any file.
class NoFileToOpen {
public:
    NoFileToOpen() {
        getrlimit(RLIMIT_NOFILE, &_usual);
        const rlimit none{0, _usual.rlim_max};
        setrlimit(RLIMIT_NOFILE, &none);
    }
    ~NoFileToOpen() { setrlimit(RLIMIT_NOFILE, &_usual); }

private:
    rlimit _usual;
};

struct StoreTest : testing::Test {
    StoreTest() {
        s_logged.clear();
        setLogTarget([](Level, std::string_view, std::string_view text) { s_logged += text; });
    }
    ~StoreTest() override { setLogTarget(nullptr); }

    Ref<Settings> open() { return make<Settings>(file); }

    kit::World world;
    const Path folder = world.files.folders.storage, file = folder / "settings";
};

}  // namespace

TEST_F(StoreTest, SettingsKeepTheirKinds) {
    const Value dates = Value::map({{"canyonrush", 1.8e12}, {"other", 0.}});
    const std::pair<const char*, Value> cases[] = {{"text", "true"},       {"integer", -5},
                                                   {"large", 4294967295u}, {"date", 1.8e12},
                                                   {"dates", dates},       {"bytes", Bytes{0, 255}}};
    {
        auto settings = open();
        for (auto& [key, value] : cases) settings->set(key, value);
        settings->set("gone", 1);
        settings->erase("gone");
        EXPECT_FALSE(settings->flush());
    }
    auto settings = open();
    for (auto& [key, value] : cases) {
        EXPECT_EQ(settings->get(key), value) << key;
        EXPECT_EQ(settings->get(key).kind(), value.kind()) << key;
    }
    EXPECT_TRUE(settings->get("gone").isAbsent());
}

TEST_F(StoreTest, MapsChangedWithoutAFlushAreSavedWithTheApp) {
    auto settings = open();
    settings->set("dates", Value::map());
    settings->get("dates").set("canyonrush", 1.);
    EXPECT_TRUE(open()->get("dates").isAbsent());
    world.app.deactivate();
    EXPECT_EQ(open()->get("dates")["canyonrush"], Value(1.));
}

TEST_F(StoreTest, AFailedFlushKeepsTheValuesForTheNext) {
    auto settings = open();
    settings->set("a", 1);
    ASSERT_FALSE(file::makeFolder(file));
    EXPECT_TRUE(settings->flush());
    ASSERT_FALSE(file::removeTree(file));
    EXPECT_FALSE(settings->flush());
    EXPECT_EQ(open()->get("a"), Value(1));
}

TEST_F(StoreTest, ABrokenFileIsSetAsideWithAWarning) {
    open()->flush();
    Bytes whole = *file::read(file);
    for (Bytes broken : {Bytes(), Bytes{1, 2, 3}, Bytes(whole.begin(), whole.end() - 1), Bytes(100'000, 9)}) {
        ASSERT_FALSE(file::write(file, broken));
        s_logged.clear();
        EXPECT_TRUE(open()->get("a").isAbsent());
        EXPECT_NE(s_logged, "");
        EXPECT_EQ(*file::read(file.neighbour(".broken")), broken);
        EXPECT_FALSE(file::exists(file));
    }
}

TEST_F(StoreTest, WhatCannotBeOpenedIsKeptAndEndsTheApp) {
    auto settings = open();
    settings->set("a", 1);
    EXPECT_FALSE(settings->flush());
    const std::string id = storedDeviceId();
    SecretStore secrets(folder);
    EXPECT_FALSE(secrets.set("me", Secret("p4ssw0rd")));
    {
        NoFileToOpen now;
        EXPECT_TRUE(secrets.get("me").empty());
        EXPECT_EQ(secrets.set("me", Secret("new"))->id, EMFILE);
        EXPECT_EQ(secrets.erase("me")->id, EMFILE);
        EXPECT_TRUE(world.app.alerts.empty()) << "a login can be typed again";
        EXPECT_THROW(open(), Error);
        EXPECT_THROW(storedDeviceId(), Error);
    }
    ASSERT_EQ(world.app.alerts.size(), 1u);
    EXPECT_NE(world.app.alerts[0].find("Too many open files"), std::string::npos);
    EXPECT_EQ(open()->get("a"), Value(1));
    EXPECT_EQ(storedDeviceId(), id);
    EXPECT_EQ(secrets.get("me"), Secret("p4ssw0rd"));
}

TEST_F(StoreTest, SecretsAreReadableByTheirNameAndKeyAlone) {
    const Secret secret("p4ssw0rd");
    SecretStore store(folder);
    EXPECT_TRUE(store.get("me").empty());
    EXPECT_FALSE(store.set("me", secret));
    EXPECT_FALSE(store.set("other", Secret("x")));
    EXPECT_EQ(SecretStore(folder).get("me"), secret);
    EXPECT_EQ(std::string(asText(*file::read(folder / "secrets"))).find("p4ssw0rd"), std::string::npos);
    for (const Path& each : file::list(folder))
        EXPECT_EQ(std::filesystem::status(each.text()).permissions(),
                  std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);

    Value boxes = *file::readMap(folder / "secrets");
    file::writeMap(folder / "secrets", Value::map({{"me", boxes["other"]}, {"cut", Bytes{1}}}));
    EXPECT_TRUE(store.get("me").empty()) << "another entry in its place";
    EXPECT_TRUE(store.get("cut").empty());
    file::writeMap(folder / "secrets", boxes);
    EXPECT_FALSE(store.erase("other"));
    EXPECT_TRUE(store.get("other").empty());
    ASSERT_FALSE(file::remove(folder / "secrets.key"));
    EXPECT_TRUE(store.get("me").empty());
    EXPECT_FALSE(store.set("me", secret));
    EXPECT_EQ(store.get("me"), secret);
}

TEST_F(StoreTest, ASecretFoundInTheClearIsMoved) {
    auto settings = open();
    settings->set("me", "p4ssw0rd");
    SecretStore store(folder);
    EXPECT_FALSE(store.takeOver(*settings, "me"));
    EXPECT_FALSE(store.takeOver(*settings, "me"));
    EXPECT_EQ(store.get("me"), Secret("p4ssw0rd"));
    EXPECT_TRUE(open()->get("me").isAbsent());
}
