#include "desktop/StandIns.hpp"

#include <sodium.h>

#include "desktop/PictureCutter.hpp"
#include "kit/World.hpp"
#include "kit/Zip.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/file/Digest.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/record/Describe.hpp"
#include "runtime/value/Json.hpp"

using namespace rt;

struct Density : Object {
    Real xdpi, ydpi;
};
BOOST_DESCRIBE_STRUCT(Density, (), (xdpi, ydpi))

namespace {

struct StandInsTest : testing::Test {
    StandInsTest() {
        setLogTarget([](Level, std::string_view, std::string_view) {});
    }
    ~StandInsTest() override { setLogTarget(nullptr); }

    // Calls a function as the app's wrapper does. `heard` then has the status events that follow, with shortened
    // names.
    Value call(const NativeHalf& half, std::string_view function, std::vector<Value> arguments = {},
               std::string_view type = {}) {
        auto context = NativeContext::create(half.extension, type.empty() ? half.extension : type);
        heard.clear();
        auto listener = make<Listener>();
        listener->heard = &heard;
        context->events.add(StatusEvent::STATUS, listener.get(), &Listener::hear);
        Value answer = context->call(function, std::move(arguments));
        EXPECT_EQ(heard, "") << "never inside the call";
        world.run(50_ms);
        return answer;
    }
    struct Listener : Object {
        static std::string shortened(const std::string& word) {
            return word.starts_with("com.hollin.") ? word.substr(word.rfind('.') + 1) : word;
        }
        void hear(StatusEvent& event) {
            *heard += "[" + shortened(event.level) + " " + shortened(event.code) + "]";
        }
        std::string* heard;
    };

    kit::World world;
    kit::FakeServer& server = world.server;
    kit::FreshFolders& fresh = world.files;
    StandIns& standIns = world.native;
    std::string heard;
};

}  // namespace

TEST_F(StandInsTest, AnExtensionIsThereWhileItsHalfIs) {
    EXPECT_FALSE(NativeContext::create("com.hollin.android.unknown", "com.hollin.android.unknown"));
    EXPECT_FALSE(
        NativeContext::create(standIns.store->extension, "com.android.hollin.billing.ext.context.OTHER"));
    EXPECT_TRUE(
        NativeContext::create(standIns.store->extension, "com.android.hollin.billing.ext.context.AUTO"));
    std::string_view gone = standIns.social->extension;
    standIns.social = nullptr;
    EXPECT_FALSE(NativeContext::create(gone, gone));
    standIns.tools->answer("id.platform", "AMAZON_APP_STORE", {{"level", "a"}, {"level", "b"}});
    EXPECT_EQ(call(*standIns.tools, "id.platform").text(), "AMAZON_APP_STORE");
    EXPECT_EQ(heard, "[level a][level b]");
    EXPECT_TRUE(call(*standIns.tools, "no such function").isAbsent());
}

TEST_F(StandInsTest, ToolsTellOfThePhone) {
    types().add<Density>("Density");
    auto tool = [&](std::string_view function, std::vector<Value> arguments = {}) {
        return call(*standIns.tools, function, std::move(arguments));
    };
    Value id = tool("id.built_in.uuid");
    EXPECT_EQ(id.text().size(), 32u);
    EXPECT_EQ(make<ToolsStandIn>()->call("id.built_in.uuid", {}), id) << "for good";
    tool("id.advertiser.info");
    EXPECT_EQ(heard,
              "[LEVEL_ADVERTISER_INFO_SUCCESS {\"id\":\"" + id.text() + "\",\"limitAdTracking\":false}]");
    EXPECT_EQ(tool("misc.graphic.dpi", {"Density"}).as<Density>()->xdpi, 320);
    EXPECT_FALSE(tool("misc.graphic.is_tablet", {-1.}).truthy());
    EXPECT_TRUE(tool("misc.info.launch.read", {"Density"}).isNone());
    standIns.tools->launched = Value::map({{"xdpi", 5}});
    EXPECT_EQ(tool("misc.info.launch.read", {"Density"}).as<Density>()->xdpi, 5);
    tool("misc.info.launch.clean");
    EXPECT_TRUE(tool("misc.info.launch.read", {"Density"}).isNone());
}

TEST_F(StandInsTest, EachJobOnFilesEndsInOneFinalStatus) {
    const Path storage = fresh.folders.storage, zip = storage / "game.zip", list = storage / "game.chk";
    const std::string folder = (storage / "games").text();
    const std::string content = kit::zipped({{"a/page.html", "<p>"}});
    ASSERT_FALSE(file::write(zip, asBytes(content)));
    ASSERT_FALSE(file::write(list, asBytes(hex(digestOf<Sha1>(asBytes("<p>"))) + "  a/page.html\n")));
    const std::string progress = "[LEVEL_UNZIP_SUCCESS CODE_UNZIP_IN_PROGRESS]";

    call(*standIns.tools, "misc.sha1.digest.validate", {list.text(), folder});
    EXPECT_EQ(heard, "[LEVEL_CHECKSUM_DIGEST_INVALID ]");
    call(*standIns.tools, "file.unzip", {zip.text(), folder});
    EXPECT_EQ(heard, progress + "[LEVEL_UNZIP_SUCCESS " + folder + "]");
    call(*standIns.tools, "misc.sha1.digest.validate", {list.text(), folder});
    EXPECT_EQ(heard, "[LEVEL_CHECKSUM_DIGEST_VALID ]");
    for (const Value& broken : {Value(list.text()), Value(), Value("relative.zip")}) {
        call(*standIns.tools, "file.unzip", {broken, folder});
        EXPECT_EQ(heard, "[LEVEL_UNZIP_ERROR CODE_UNZIP_ERROR]");
    }
}

TEST_F(StandInsTest, CutsLobbyPictures) {
    // Red with a blue column on the right.
    Pixels picture{40, 20, PixelFormat::rgba8888, {}};
    for (int i = 0; i < 800; ++i)
        for (int part : i % 40 < 39 ? std::array{255, 0, 0, 255} : std::array{0, 0, 255, 255})
            picture.bytes.push_back(std::uint8_t(part));
    const Path source = fresh.folders.cache / "icon.png", tile = fresh.folders.storage / "tile.png";
    ASSERT_FALSE(file::write(source, encodePicture(picture)));
    auto instruction = [&](double x, double width) {
        Value area = Value::map({{"x", x}, {"y", 0}, {"width", width}, {"height", 20}});
        return Value::list(
            {Value::map({{"rect", area}, {"cornerRadius", 5}, {"filePath", tile.text()}, {"scale", 2.}})});
    };

    call(*standIns.tools, "image.process.lobby", {source.text(), instruction(20, 30), true});
    EXPECT_EQ(heard, "[LEVEL_PROCESS_IMAGES_SUCCESS ]");
    EXPECT_FALSE(file::exists(source));
    Pixels cut = decodePicture(*file::read(tile));
    auto colour = [&](int x, int y) { return hex(ByteView(cut.bytes).subspan((y * 60 + x) * 4, 4)); };
    EXPECT_EQ(cut.width, 60);
    EXPECT_EQ(cut.height, 40);
    EXPECT_EQ(colour(0, 0), "00000000") << "a round corner";
    EXPECT_EQ(colour(5, 0), "ff0000ff");
    EXPECT_EQ(colour(20, 20), "ff0000ff");
    EXPECT_EQ(colour(38, 20), "4000bfff") << "between two pixels";
    EXPECT_EQ(colour(50, 20), "00000000") << "outside the source";

    call(*standIns.tools, "image.process.lobby", {source.text(), instruction(0, 1), true});
    EXPECT_EQ(heard, "[LEVEL_PROCESS_IMAGES_ERROR CODE_PROCESS_IMAGES_NO_SOURCE]");
    call(*standIns.tools, "image.process.lobby", {tile.text(), instruction(0, 1e9), true});
    EXPECT_EQ(heard, "[LEVEL_PROCESS_IMAGES_ERROR CODE_PROCESS_IMAGES_NO_SOURCE]");
}

TEST_F(StandInsTest, PagesTalkThroughTheMonitoredScheme) {
    ToolsStandIn& tools = *standIns.tools;
    call(tools, "web.open.tessel", {"http://localhost/a", "bridge:", Value::map({{"x", 5}}), false});
    EXPECT_EQ(heard,
              "[WebViewEventLevels.onPageStarted http://localhost/a]"
              "[WebViewEventLevels.onPageFinished http://localhost/a]");
    call(tools, "web.load.url", {"javascript:hear('{}')"});
    EXPECT_EQ(tools.webView->scripts, std::vector<std::string>{"javascript:hear('{}')"});
    call(tools, "web.load.url", {"bridge://balance"});
    EXPECT_EQ(heard, "[WebViewEventLevels.onMonitoredScheme bridge://balance]");
    EXPECT_EQ(call(tools, "web.get.url").text(), "http://localhost/a");
    EXPECT_EQ(call(tools, "web.get.viewport")["x"].toInt(), 5);
    call(tools, "web.load.url", {"http://localhost/b"});
    EXPECT_TRUE(call(tools, "web.get.isbackenabled").truthy());
    call(tools, "web.back");
    EXPECT_EQ(call(tools, "web.get.url").text(), "http://localhost/a");
    call(tools, "web.close");
    EXPECT_TRUE(call(tools, "web.get.url").isNone());
}

TEST_F(StandInsTest, TheStoreChecksItsReceiptsWithTheServer) {
    std::string receipt, answer = R"({"Success":true})";
    server.on("/store-items", [](auto&) { return kit::FakeServer::Answer{.body = "[]"}; });
    server.on("/check", [&](const http::Request& request) {
        receipt = asText(request.body);
        return kit::FakeServer::Answer{.body = answer};
    });
    auto store = [&](std::string_view function, std::vector<Value> arguments = {}) {
        call(*standIns.store, function, std::move(arguments),
             "com.android.hollin.billing.ext.context.GOOGLE_PLAY");
        return heard;
    };
    const Value item = Value::map({{"productId", "coins"}, {"signedItem", "s"}, {"productPayload", ""}});

    EXPECT_EQ(
        store("bi.setup", {false, nullptr, Value::list(), "me", "https://local/check", "https://local/none"}),
        "[LEVEL_SETUP CODE_SETUP_SUCCESS]");
    EXPECT_EQ(store("bi.query.store", {Value::list()}), "[LEVEL_QUERY_ITEM_STORE_SUCCESS []]");
    server.refuse("/store-items");
    EXPECT_EQ(store("bi.query.store", {Value::list()}),
              "[LEVEL_QUERY_ITEM_STORE CODE_QUERY_ITEM_STORE_ERROR]");

    const std::string starting = "[LEVEL_BUY_ITEM CODE_BUY_ITEM_RECEIPT_VERIFICATION_STARTING]";
    EXPECT_EQ(store("bi.buy.item", {item}), starting + "[LEVEL_BUY_ITEM_EXTRA_INFO {\"Success\":true}]" +
                                                "[LEVEL_BUY_ITEM CODE_BUY_ITEM_CONSUMED_SUCCESS]");
    EXPECT_EQ(json::parse(receipt)["sku"].text(), "coins");
    std::string order = json::parse(receipt)["order_id"].text();
    answer = R"({"Success":false})";
    EXPECT_EQ(store("bi.buy.item", {item}), starting + "[LEVEL_BUY_ITEM_EXTRA_INFO {\"Success\":false}]");
    EXPECT_NE(json::parse(receipt)["order_id"].text(), order);
    server.refuse("/check");
    EXPECT_EQ(store("bi.buy.item", {item}), starting + "[LEVEL_BUY_ITEM CODE_BUY_ITEM_ERROR]");

    answer = R"({"Success":true})";
    standIns.store->purchases = StoreStandIn::Purchases::areCancelled;
    EXPECT_EQ(store("bi.buy.item", {item}), "[LEVEL_BUY_ITEM CODE_BUY_ITEM_ERROR_USER_CANCEL]");
    standIns.store->purchases = StoreStandIn::Purchases::wait;
    EXPECT_EQ(store("bi.buy.item", {item}), "[LEVEL_BUY_ITEM CODE_BUY_ITEM_IN_PROGRESS]");
    standIns.store->finishWaiting();
    EXPECT_NE(store("bi.shutdown").find("CODE_BUY_ITEM_CONSUMED_OUTSTANDING_SUCCESS"), std::string::npos);
}

TEST_F(StandInsTest, ThePlayerLogsInAndInvitesFriends) {
    server.on("/app-requests", [&](const http::Request& request) {
        EXPECT_EQ(json::parse(asText(request.body))["to"], Value::list({"1002", "1003"}));
        return kit::FakeServer::Answer{.body = R"({"request":"R7"})"};
    });
    EXPECT_FALSE(call(*standIns.social, "state.isLogged").truthy());
    call(*standIns.social, "login", {"app", Value::list({"email"})});
    EXPECT_EQ(heard, "[LEVEL_KEY_ACCESS_TOKEN local-token-1001]");
    EXPECT_EQ(call(*standIns.social, "permissions.get"),
              Value::list({"email", "installed", "public_profile"}));
    call(*standIns.social, "permissions.read.request", {Value::list({"user_friends"})});
    EXPECT_EQ(call(*standIns.social, "permissions.get").size(), 3u) << "the network has not heard of it";
    server.on("/permissions", [](auto&) { return kit::FakeServer::Answer{.body = "true"}; });
    call(*standIns.social, "permissions.read.request", {Value::list({"user_friends"})});
    EXPECT_EQ(call(*standIns.social, "permissions.get").size(), 4u);
    call(*standIns.social, "dialog.request", {"app", "Hi", "Coins!", "1002,1003", nullptr, nullptr, "{}"});
    EXPECT_EQ(heard, "[LEVEL_DIALOG_REQUEST_SUCCESS {\"request\":\"R7\"}]");
    call(*standIns.social, "logout");
    EXPECT_EQ(heard, "[LEVEL_CLOSED SESSION_CLOSED]");
    EXPECT_FALSE(call(*standIns.social, "state.isLogged").truthy());
}
