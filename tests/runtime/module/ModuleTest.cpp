/*
 * Covers the life of a slot module, from checking its signed file through running its code to
 * ending what it left behind. Helpers build module files in memory, sign them with the development
 * key and save them, and the fixture loads them through the asynchronous Module::load. Slot
 * classes compiled into the test stand for loaded code, while the last test uses real shared
 * objects. The classes and callbacks write to one global string, which the fixture clears before
 * each test.
 */
#include "runtime/module/Module.hpp"

#include <sodium.h>

#include "kit/World.hpp"
#include "kit/Zip.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/file/Digest.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/record/Describe.hpp"
#include "runtime/value/Json.hpp"

using namespace rt;

namespace {

// Global because the slot objects below write to it without knowing the fixture.
std::string s_heard;

constexpr Note<> PING{"Test::PING"};

// An object that keeps itself alive, as it may happen in a faulty slot.
struct Leftover : Object {
    void init() override {
        // The Ref to itself means that no outside release can destroy this object. Tests that
        // start the slot must clear it at the end to break the cycle.
        self = Ref<Leftover>(this);
        loop().every(this, 10_ms, [] { s_heard += "t"; });
    }
    inline static Ref<Leftover> self;
};

// Bound to a note by the slot. Its timer is due after 1 s, so "late" would be heard if the command
// outlived its module.
struct Spin : Async<> {
    void run() override {
        loop().after(this, 1_s, [] { s_heard += "late"; });
    }
};

}  // namespace

// A slot whose class is found by name through the header's "builtin" field. An operation without
// special handling just returns its own name, which lets a test see that the call arrived.
struct CarriedSlot : Object, ModuleRoot {
    Value call(std::string_view operation, const std::vector<Value>& arguments) override {
        if (operation == "start") {
            // "start" leaves three kinds of thing behind: an object that holds itself, a core with
            // a running command, and a listener on a signal that the app owns. Unloading has to
            // end each of them.
            make<Leftover>();
            Core::get("slot").bind<Spin>(PING);
            Core::get("slot").send(PING);
            arguments[0].as<App>()->sigNews.add(this, &CarriedSlot::hear);
        }
        // The failure happens in a timer of the slot, after call() has returned normally.
        if (operation == "breakLater") loop().after(this, 5_ms, [] { fail(7, "slot timer"); });
        if (operation == "break") fail(8, "slot call");
        return std::string(operation);
    }
    void hear(int number) {
        if (number < 0) fail(9, "slot listener");
        s_heard += "n";
    }
    // Stands for the app's side of the connection and is made by the fixture, so it outlives the
    // slot's module. It is never registered as a type, which one of the failure cases relies on.
    struct App : Object {
        Signal<int> sigNews;
    };
};
BOOST_DESCRIBE_STRUCT(CarriedSlot, (), ())

struct BrokenSlot : Object, ModuleRoot {
    BrokenSlot() { fail(5, "broken constructor"); }
    Value call(std::string_view, const std::vector<Value>&) override { return {}; }
};
BOOST_DESCRIBE_STRUCT(BrokenSlot, (), ())

namespace {

// Has to agree with the id and version in headerFor(), or each valid file would be refused.
const ModuleAsk ASK{.id = "carried", .version = "1.2"};

struct Key {
    // 128 hex digits make 64 bytes, the length of an Ed25519 secret key in libsodium.
    Bytes bytes = *fromHex(std::string_view(asText(*file::read(Path(DEVELOPMENT_KEY)))).substr(0, 128));
};

// Makes a signed module file with any header, valid or not.
std::string sealed(const std::string& header, const std::string& payload = {},
                   const Bytes& key = Key().bytes) {
    // The layout is 8 bytes of mark, 4 bytes of header length, the header, a 64-byte signature and
    // the payload.
    std::string text = "SLOTMOD1";
    // The length is written with its highest byte first: 300 becomes 00 00 01 2C.
    for (int shift = 24; shift >= 0; shift -= 8) text += char(header.size() >> shift);
    text += header;
    Bytes signature(crypto_sign_BYTES);
    // The signature covers mark, length and header but not the payload, which is tied in by the
    // size and SHA-256 that the header states.
    crypto_sign_detached(signature.data(), nullptr, asBytes(text).data(), text.size(), key.data());
    return text + std::string(asText(signature)) + payload;
}

// A header that passes each check; tests override single fields to see that one refused.
Value headerFor(const std::string& payload) {
    return Value::map({{"id", "carried"},
                       {"kind", "code"},
                       {"version", "1.2"},
                       {"target", module::MACHINE},
                       {"abi", module::ABI},
                       {"size", payload.size()},
                       {"sha256", hex(digestOf<Sha256>(asBytes(payload)))}});
}

// The payload is empty because the code is already in the test program; the header only names the
// class.
std::string carried(const char* className = "CarriedSlot") {
    return sealed(json::write(headerFor("").set("builtin", className)));
}

struct ModuleTest : testing::Test {
    ModuleTest() {
        s_heard.clear();
        types().add<CarriedSlot>();
        types().add<BrokenSlot>();
        // Keeps the module charged with an uncaught error, or null when the error is the app's
        // own.
        world.loop.sigUncaught.add(app.get(),
                                   [this](const std::exception_ptr&, Module* module) { fault = module; });
    }
    Result<Ref<Module>> load(const Path& path, const ModuleAsk& ask) {
        std::optional<Result<Ref<Module>>> result;
        // The callback fills the optional once the loop runs. If it is never called, value() below
        // throws instead of handing back a made-up result.
        Module::load(app.get(), path, ask, [&](const Result<Ref<Module>>& given) { result = given; });
        EXPECT_FALSE(result) << "never inside the call that starts it";
        world.run(1_ms);
        return result.value();
    }
    Result<Ref<Module>> load(const std::string& content, const ModuleAsk& ask = ASK) {
        // Each load overwrites the same file, so a test may call this repeatedly.
        EXPECT_FALSE(file::write(path, asBytes(content)));
        return load(path, ask);
    }

    // The members below are built from the world, so it must come first.
    kit::World world;
    kit::FreshFolders& fresh = world.files;
    const Path path = fresh.folders.storage / "slot.module";
    Ref<CarriedSlot::App> app = make<CarriedSlot::App>();
    Module* fault = nullptr;
};

}  // namespace

TEST_F(ModuleTest, RunsASignedClass) {
    auto module = load(carried());
    ASSERT_TRUE(module) << module.error().what();
    EXPECT_EQ((*module)->call("getDetails").text(), "getDetails");
    EXPECT_EQ((*module)->home(), nullptr);
}

TEST(ModuleFile, IsOpenedOnlyWhenAllOfItIsInOrder) {
    // Calls openModule() directly, without a loop, and reduces the outcome to whether it threw an
    // Error.
    auto opens = [](const std::string& content) {
        try {
            openModule(Bytes(content.begin(), content.end()), ASK);
            return true;
        } catch (const Error&) { return false; }
    };
    const std::string whole = sealed(json::write(headerFor("code")), "code");
    ASSERT_TRUE(opens(whole));
    // Tries each shorter length and flips the lowest bit of each byte in turn, so that mark,
    // length, header, signature and payload are all covered.
    for (std::size_t at = 0; at < whole.size(); ++at) {
        EXPECT_FALSE(opens(whole.substr(0, at))) << "cut at " << at;
        std::string damaged = whole;
        damaged[at] = char(damaged[at] ^ 1);
        EXPECT_FALSE(opens(damaged)) << "damaged at " << at;
    }
    EXPECT_FALSE(opens(whole + "more"));

    // Each header is signed correctly, so the single field is what gets it refused. Types count as
    // well: the number 1.2 is not the text "1.2", and a size of 3 doesn't fit the 4 bytes of
    // "code".
    const std::pair<const char*, Value> wrong[] = {
        {"id", "other"},       {"id", nullptr}, {"kind", "assets"}, {"version", "1.1"}, {"version", 1.2},
        {"target", "machine"}, {"abi", 0},      {"abi", "1"},       {"size", 3},        {"sha256", "00"}};
    for (auto& [name, value] : wrong)
        EXPECT_FALSE(opens(sealed(json::write(headerFor("code").set(name, value)), "code"))) << name;

    Bytes open(crypto_sign_PUBLICKEYBYTES), foreign(crypto_sign_SECRETKEYBYTES);
    // The signature made with this new pair is sound in itself, but its key is not the one that
    // modules are checked against.
    crypto_sign_keypair(open.data(), foreign.data());
    EXPECT_FALSE(opens(sealed(json::write(headerFor("code")), "code", foreign)));
    // Skipping 12 bytes drops the old mark and length, so the rest follows a length of
    // 4,294,967,295.
    EXPECT_FALSE(opens("SLOTMOD1\xFF\xFF\xFF\xFF" + whole.substr(12))) << "a header of 4 GB";
    EXPECT_FALSE(opens(sealed(std::string(70'000, ' '))));
    EXPECT_FALSE(opens(sealed("no JSON")));
}

TEST_F(ModuleTest, EachFailureIsOneErrorAndIsLogged) {
    setLogTarget([](Level, std::string_view, std::string_view text) { s_heard = text; });
    // The fourth case passes the signature and the digest and fails only in the system's loader,
    // since its payload is no shared object. The second names a class that exists but was never
    // registered.
    const std::pair<std::string, const char*> cases[] = {
        {carried("Unknown"), "There is no class Unknown"},
        {carried("CarriedSlot::App"), "There is no class CarriedSlot::App"},
        {carried("BrokenSlot"), "broken constructor"},
        {sealed(json::write(headerFor("text")), "text"), "file too short"},
        {"", "No slot module"}};
    for (auto& [content, reason] : cases) {
        auto module = load(content);
        EXPECT_FALSE(module);
        EXPECT_NE(s_heard.find(reason), s_heard.npos) << s_heard;
    }
    EXPECT_FALSE(load(fresh.folders.storage / "missing.module", ASK));
    // The log target is global and would otherwise stay in place for later tests.
    setLogTarget(nullptr);
}

TEST_F(ModuleTest, AssetsAreDataWhateverTheirHeaderSays) {
    const std::string zip = kit::zipped({{"manifest.xml", "<assets/>"}});
    // Assets may name another target and any ABI, as they hold no code. The "builtin" entry is set
    // to show that it doesn't turn them into a slot: call() has to throw.
    Value header = headerFor(zip).set("kind", "assets").set("target", "phone").set("abi", 0);
    header.set("builtin", "CarriedSlot");
    const ModuleAsk ask{.id = "carried", .version = "1.2", .kind = module::ASSETS, .target = "phone"};
    auto module = load(sealed(json::write(header), zip), ask);
    ASSERT_TRUE(module) << module.error().what();
    EXPECT_EQ(asText((*module)->assets()->read("manifest.xml")), "<assets/>");
    EXPECT_THROW((*module)->call("start"), Error);
    EXPECT_THROW(load(carried()).operator*()->assets(), Error);
    (*module)->unloadAndStop();
    EXPECT_THROW((*module)->assets(), Error);
}

TEST_F(ModuleTest, AnErrorIsChargedToTheSlotThatItHasLeft) {
    Ref<Module> module = *load(carried());
    module->call("start", {app});
    // Runs the job inside a timer of the app, so an error from the slot passes through an app
    // callback on its way out. The 10 ms cover the 1 ms delay and the further 5 ms of
    // "breakLater".
    auto later = [&](auto job) {
        fault = nullptr;
        loop().after(app.get(), 1_ms, job);
        world.run(10_ms);
        return fault;
    };
    for (const char* text : {"slot timer", "slot call", "slot listener", "app"}) world.expectError(text);
    EXPECT_EQ(later([&] { module->call("breakLater"); }), module.get());
    EXPECT_EQ(later([&] { module->call("break"); }), module.get());
    EXPECT_EQ(later([&] { app->sigNews.dispatch(-1); }), module.get()) << "below the app's own callback";
    EXPECT_EQ(later([&] { fail(1, "app"); }), nullptr);
    module->unloadAndStop();
    Leftover::self = nullptr;
}

TEST_F(ModuleTest, LeavingEndsAllThatTheSlotMadeAndNothingElse) {
    // Started before the slot's timer with the same period, so at each shared due time "a" comes
    // before "t".
    loop().every(app.get(), 10_ms, [] { s_heard += "a"; });
    Core::get("lobby");
    Ref<Module> module = *load(carried());
    module->call("start", {app});
    world.run(20_ms);
    app->sigNews.dispatch(1);
    // Ticks at 10 and 20 ms give "atat", and the dispatch adds "n".
    EXPECT_EQ(s_heard, "atatn");

    s_heard.clear();
    module->unloadAndStop();
    EXPECT_FALSE(Core::has("slot"));
    EXPECT_TRUE(Core::has("lobby"));
    app->sigNews.dispatch(1);
    world.run(2_s);
    // Two seconds hold 200 ticks of the app's timer. A "t", "n" or "late" among them would show
    // something of the slot still alive.
    EXPECT_EQ(s_heard, std::string(200, 'a'));
    EXPECT_THROW(module->call("start"), Error);
    Leftover::self = nullptr;
}

TEST_F(ModuleTest, LoadsSharedObjects) {
    auto slot = [&](const char* version) {
        auto module = load(Path(MODULE_FOLDER) / ("slot_numbered." + std::string(version) + ".module"),
                           {.id = "numbered", .version = version});
        EXPECT_TRUE(module) << module.error().what();
        return *module;
    };
    Ref<Module> one = slot("1"), two = slot("2");
    EXPECT_EQ(one->call("number").toInt(), 1);
    EXPECT_EQ(two->call("number").toInt(), 2) << "the second is not the first again";

    // Counts from the present value rather than zero, because the counter lives in the shared
    // object and outlasts a single load.
    const int ticks = one->call("ticks").toInt() + 5;
    one->call("start");
    world.run(50_ms);
    EXPECT_EQ(one->call("ticks").toInt(), ticks);
    EXPECT_EQ(two->call("ticks").toInt(), 0);
    one->unloadAndStop();
    world.run(50_ms);
    // The new load still sees the old count, which also shows that nothing ticked in the 50 ms
    // after unloading.
    EXPECT_EQ(slot("1")->call("ticks").toInt(), ticks) << "the same code is mapped once";
    try {
        two->call("fail", {"2"});
        FAIL();
    } catch (const Error& error) {
        // The error is thrown inside the shared object and caught here by its type, with its
        // message and the source position intact.
        EXPECT_STREQ(error.what(), "broken slot 2");
        EXPECT_NE(stackOf(error).find("NumberedSlot.cpp:"), std::string::npos) << stackOf(error);
    }
}
