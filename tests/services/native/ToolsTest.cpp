/*
 * Tests ToolsInterface in both directions: which calls it sends to the simulated device, and how
 * it reads the answers and statuses that come back. Answers are set on the device before a
 * question is asked, while statuses and page changes need world.run before their events are heard.
 * Several tests make a second ToolsInterface to show that preferences and the device's id outlive
 * a single object. The last one works without a world and expects neutral values.
 */
#include "runtime/file/File.hpp"
#include "runtime/file/Folders.hpp"
#include "services/native/Calls.hpp"
#include "services/native/Register.hpp"
#include "services/native/ToolsInterface.hpp"

using namespace kelo;
using rt::make;

namespace {

// Puts the prefix of the tools extension before a level or code, as the device sends them.
std::string word(const std::string& name) {
    return "com.hollin.android.ext.tools." + name;
}

// The members are built before the constructor's body runs, so the world is up when the core is
// fetched. It also has to stand before `device` and `tools`, which depend on it.
struct ToolsTest : testing::Test {
    ToolsTest() { registerNative(rt::Core::get("test")); }

    kit::World world;
    rt::ToolsStandIn& device = *world.native.tools;
    Ref<ToolsInterface> tools = make<ToolsInterface>();
};

}  // namespace

// The device takes its arguments in another order than the C++ methods do. For the rating the
// message goes before the title, and the version "1.2" moves from second place to the one before
// the store. Swapping two texts would still compile, so the whole call is compared.
TEST_F(ToolsTest, AskInTheDevicesOrder) {
    device.answer("image.process.lobby");
    auto calls = make<kit::Calls>(device);
    tools->rateThisApp(5, "1.2", "Title", "Message", "Rate", "Later", "No", "GOOGLE_PLAY_STORE");
    tools->hideProgressDialog();
    // Showing sends two nulls for the texts that were not given, while hiding sends the action
    // alone.
    tools->showProgressDialog();
    tools->notifyScheduled("nox", "m", "t", "k", "a", "b", "c", "1", {0.5});
    // The scale of 1 and the closing false are not passed here; they are defaults that still have
    // to reach the device.
    tools->processLobbyImages("/a.png", {{{1, 2, 30, 40}, 5, "/b.png"}});
    EXPECT_EQ(calls->take(),
              R"(misc.rate.try[5,"Message","Title","Rate","Later","No","1.2","GOOGLE_PLAY_STORE"])"
              R"(dialog.progress["com.hollin.android.ext.tools.PROGRESS_DIALOG_ACTION_HIDE"])"
              R"(dialog.progress["com.hollin.android.ext.tools.PROGRESS_DIALOG_ACTION_SHOW",null,null])"
              R"(notify.repeat["nox","m","t","k","a","b","c","1",[0.5]])"
              R"(image.process.lobby["/a.png",[{"cornerRadius":5,"filePath":"/b.png","scale":1,)"
              R"("rect":{"x":1,"y":2,"width":30,"height":40}}],false])");
}

TEST_F(ToolsTest, KeepPreferences) {
    tools->saveKeyValue("theme", "dark");
    tools->saveKeyValue("size", "2");
    // A new interface reads the value, so it is kept outside the object that saved it. An unknown
    // key gives none, not an empty text.
    EXPECT_EQ(make<ToolsInterface>()->readValue("theme"), "dark");
    EXPECT_TRUE(tools->readValue("colour").isNone());
}

TEST_F(ToolsTest, KnowTheirDevice) {
    EXPECT_EQ(tools->getPlatformName(), ToolsInterface::GOOGLE_PLAY_STORE);
    EXPECT_EQ(tools->getNativeScreenDensity()->xdpi, 320);
    EXPECT_FALSE(tools->getLaunchedInfo()->isValid());
    device.launched = Value::map({{"launchUri", "nox://home"}, {"utmContent", "spring"}});
    EXPECT_EQ(tools->getLaunchedInfo()->launchUri, "nox://home");
    // One campaign field is enough: only utmContent is set here.
    EXPECT_TRUE(tools->getLaunchedInfo()->hasUtmData());

    // Under the Google Play platform the model is passed on as the device names it. The same
    // "iPad4,1" becomes "iPad Air" once the platform is APPLE_STORE.
    device.answer("misc.build.constants", "iPad4,1");
    EXPECT_EQ(tools->getDeviceModel(), "iPad4,1");
    device.answer("id.platform", "APPLE_STORE");
    EXPECT_EQ(tools->getDeviceModel(), "iPad Air");
    // A model without a known name keeps its identifier, with only the first comma turned into a
    // dot: "iPad9,1,2" gives "iPad9.1,2".
    device.answer("misc.build.constants", "iPad9,1,2");
    EXPECT_EQ(tools->getDeviceModel(), "iPad9.1,2");
}

TEST_F(ToolsTest, GiveEachDeviceAnIdOfItsOwn) {
    // With no built-in id the interface makes one of 32 characters and stores it, so the next
    // interface finds the same.
    device.answer("id.built_in.uuid", nullptr);
    const String id = tools->getUUID();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(make<ToolsInterface>()->getUUID(), id) << "after a restart too";
    // These four bytes are not valid UTF-8. The damaged content must not be returned as the id;
    // one of full length has to take its place.
    rt::file::write(rt::folders().storage / "device-id", rt::asBytes("j`\xda\xe9"));
    EXPECT_EQ(make<ToolsInterface>()->getUUID().size(), 32u) << "after the file was damaged";
    // A built-in id wins over the stored one, even for an interface that has already handed out
    // the latter.
    device.answer("id.built_in.uuid", "built-in");
    EXPECT_EQ(tools->getUUID(), "built-in");
}

TEST_F(ToolsTest, TurnNewsIntoEvents) {
    struct Case {
        std::string level, code;
        std::string_view type;
        ToolsSubtype subtype;
    };
    using E = NxToolsEvent;
    // Some codes are free text, so words inside them must not mislead. "/IN_PROGRESS/ERROR" is a
    // folder's path and still a success, whereas the prefixed CODE_UNZIP_IN_PROGRESS is progress.
    // For cloud messaging, ERROR outweighs IN_PROGRESS when both occur. Advertiser info has to be
    // JSON with both the id and the tracking flag; if either is missing, the event is an error.
    const Case cases[] = {
        {"LEVEL_UNZIP_SUCCESS", word("CODE_UNZIP_IN_PROGRESS"), E::TYPE_FILE_UNZIP, E::SUBTYPE_PROGRESS},
        {"LEVEL_UNZIP_SUCCESS", "/IN_PROGRESS/ERROR", E::TYPE_FILE_UNZIP, E::SUBTYPE_SUCCESS_UNZIP_DIR_PATH},
        {"LEVEL_UNZIP_ERROR", "no space", E::TYPE_FILE_UNZIP, E::SUBTYPE_ERROR},
        {"LEVEL_CLOUD_MESSAGING_REGISTRATION", "CODE_IN_PROGRESS", E::TYPE_CM, E::SUBTYPE_PROGRESS},
        {"LEVEL_CLOUD_MESSAGING_REGISTRATION", "ERROR IN_PROGRESS", E::TYPE_CM, E::SUBTYPE_ERROR},
        {"LEVEL_SEND_SMS", "CODE_ERROR", E::TYPE_SEND_SMS_EMAIL, E::SUBTYPE_SEND_SMS},
        {"LEVEL_ADVERTISER_INFO_SUCCESS", R"({"id":"x"})", E::TYPE_ADVERTISER_INFO, E::SUBTYPE_ERROR},
        {"LEVEL_ADVERTISER_INFO_SUCCESS", "x", E::TYPE_ADVERTISER_INFO, E::SUBTYPE_ERROR},
        {"LEVEL_ADVERTISER_INFO_SUCCESS", R"({"id":"x","limitAdTracking":true})", E::TYPE_ADVERTISER_INFO,
         E::SUBTYPE_SUCCESS},
    };
    struct Listener : rt::Object {
        // Holds the event itself, so its extraparam can still be read after the dispatch.
        void hear(NxToolsEvent& event) { heard = Ref<NxToolsEvent>(&event); }
        Ref<NxToolsEvent> heard;
    };
    for (const Case& each : cases) {
        auto listener = make<Listener>();
        tools->events.add(each.type, listener.get(), &Listener::hear);
        device.status(word(each.level), each.code);
        world.run(20_ms);
        // Has to be an ASSERT, because the lines below dereference the event.
        ASSERT_TRUE(listener->heard) << each.level;
        EXPECT_EQ(listener->heard->subtype, each.subtype) << each.level << " " << each.code;
        auto info = listener->heard->extraparam.as<AdvertiserInfo>();
        // Only the last case ends in SUBTYPE_SUCCESS, so only there may the event carry an
        // AdvertiserInfo with the flag set.
        EXPECT_EQ(info && info->isLimitedAdTrackingEnabled, each.subtype == E::SUBTYPE_SUCCESS);
    }
}

TEST_F(ToolsTest, PrintWhatTheDeviceLogs) {
    testing::internal::CaptureStderr();
    device.status(word("LEVEL_LOG"), "Low memory");
    world.run(20_ms);
    const std::string printed = testing::internal::GetCapturedStderr();
    // The line break is part of the search: the message must end its line with nothing added.
    EXPECT_NE(printed.find("ToolsInterface-LOG :: Low memory\n"), printed.npos) << printed;
}

TEST_F(ToolsTest, OpenOneWebViewWhosePagesTheyHear) {
    struct Listener : rt::Object {
        void hear(NativeWebViewEvent& event) { heard += "[" + event.data + "]"; }
        std::string heard;
    };
    // Lies wholly above the screen: it starts at -640 and is 600 high, so its lower edge is at
    // -40.
    const rt::Rect hidden{0, -640, 1136, 600};
    auto view = tools->webOpenTesselView("http://localhost/slot", "tessel", hidden, false);
    // Listeners are added after the view has been opened. The first page is still heard, because
    // its event comes with the loop and not inside the opening call.
    auto listener = make<Listener>();
    for (auto type : {NativeWebViewEvent::ON_PAGE_FINISHED, NativeWebViewEvent::ON_PAGE_ERROR,
                      NativeWebViewEvent::ON_MONITORED_SCHEME})
        view->events.add(type, listener.get(), &Listener::hear);
    // Gives the loop time, then returns the text heard and empties it, so each check sees only the
    // navigation before it.
    auto heard = [&] {
        world.run(20_ms);
        return std::exchange(listener->heard, {});
    };
    EXPECT_EQ(heard(), "[http://localhost/slot]") << "the first page counts too";
    EXPECT_EQ(view->getViewPort(), hidden);
    device.navigate("tessel://outgoing/spin");
    EXPECT_EQ(heard(), "[tessel://outgoing/spin]");
    // Leaving the page's own host is reported as an error, and the view keeps its address.
    device.navigate("https://elsewhere/");
    EXPECT_EQ(heard(), "[The page may not lead to https://elsewhere/]");
    EXPECT_EQ(view->getUrl(), "http://localhost/slot");
    // Now the device claims to show a foreign page. A monitored address is passed on only while
    // the view is on its own page, so this one is dropped without an event.
    device.answer("web.get.url", "https://elsewhere/");
    device.navigate("tessel://outgoing/steal");
    EXPECT_EQ(heard(), "") << "of a page of others";

    // Only one view may be open at a time; a second is refused even for the same host.
    EXPECT_THROW(tools->webOpenTesselView("http://localhost/b", "tessel", hidden, false), rt::Error);
    EXPECT_THROW(tools->webCloseView(nullptr), rt::Error);
    tools->webCloseView(view);
    EXPECT_FALSE(device.webView);
    // Closing is allowed once. A view already closed is an error, as null is above.
    EXPECT_THROW(tools->webCloseView(view), rt::Error);
}

TEST(Tools, DoNothingOnADeviceWithoutThem) {
    // There is a loop but no World, so nothing answers the interface. Each question gives its
    // empty value, and opening a view returns an empty reference instead of throwing.
    rt::Loop loop(rt::Loop::Clock::byHand);
    auto tools = make<ToolsInterface>();
    EXPECT_EQ(tools->getPlatformName(), ToolsInterface::PLATFORM_UNKOWN);
    EXPECT_TRUE(tools->getDeviceModel().isNone());
    EXPECT_FALSE(tools->isTablet());
    EXPECT_EQ(tools->getImmersiveWidth(), 0);
    EXPECT_FALSE(tools->getLaunchedInfo()->isValid());
    EXPECT_FALSE(tools->webOpenTesselView("http://localhost/", "tessel", {}, false));
}
