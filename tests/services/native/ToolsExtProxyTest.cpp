/*
 * Checks what ToolsExtProxy makes of the device's statuses: notes about signal strength, analytics
 * requests, a description of the device, and log lines passed to it. The fixture registers a
 * witness and the proxy with the same core, so a status travels from the device through the proxy
 * to the witness, which writes each note as a short word followed by a space.
 */
#include "services/native/ToolsExtProxy.hpp"

#include "common/contracts/Lobby.hpp"
#include "common/notes/SocialNotes.hpp"
#include "kit/Witness.hpp"
#include "services/native/Calls.hpp"
#include "services/native/NativeMobileLogTarget.hpp"

using namespace kelo;
using rt::make;

namespace {

// Writes the strength and then "w" for WIFI or "g" for anything else, as in "4w" or "3g".
std::string strengthOf(const SignalStrength& signal) {
    return std::to_string(signal.strength) + (signal.signalType == SignalType::WIFI ? "w" : "g");
}
std::string eventOf(const Ref<rt::Object>& request) {
    const TrackedEvent& event = *request.as<TrackEventRequest>()->Event;
    std::string text = event.Category + "/" + event.Action;
    for (const String& label : event.Labels) text += ":" + label;
    return text;
}

struct ToolsExtProxyTest : testing::Test {
    // The witness joins the core before the proxy so that it misses none of the proxy's notes. The
    // first run lets the initial signal arrive, which leaves "4w " waiting to be taken.
    ToolsExtProxyTest() {
        witness->hear(NotesToolsExt::SIGNAL_STRENGTH_CHANGED, strengthOf)
            .hear(NotesKeloAnalytics::TRACK_ANALYTICS_EVENT, eventOf);
        core.add(witness);
        core.add(proxy);
        world.run(20_ms);
    }
    // Reports a strength and lets `then` pass, which is how long that report stands before the
    // next one.
    void signal(const std::string& type, const std::string& strength, rt::Ms then) {
        world.native.tools->status("com.hollin.android.ext.tools.LEVEL_SIGNAL_STRENGTH_" + type, strength);
        world.run(then);
    }

    kit::World world;
    rt::Core& core = rt::Core::get("test");
    Ref<kit::Witness> witness = make<kit::Witness>();
    Ref<ToolsExtProxy> proxy = make<ToolsExtProxy>();
};

}  // namespace

TEST_F(ToolsExtProxyTest, TellsOfALossOnlyWhenItLasts) {
    EXPECT_EQ(witness->take(), "4w ");
    // The loss lasts 2 s before GSM reports 3, so it is never told and only "3g" appears.
    signal("WIFI", "0", 2_s);
    signal("GSM", "3", 6_s);
    EXPECT_EQ(witness->take(), "3g ") << "a short one is nobody's business";
    signal("GSM", "0", 3_s);
    // A strength that is no number does not end the loss. The two reports cover 3 + 3 = 6 s, and
    // the wait runs on from the first instead of starting again.
    signal("GSM", "none", 3_s);
    EXPECT_EQ(witness->take(), "0g ") << "counted from the first report";
}

TEST_F(ToolsExtProxyTest, TracksWhatTheDeviceReports) {
    // The text is split at "||" into category, action and labels. A missing action stays empty, an
    // empty last label is dropped, and a blank text tracks nothing.
    for (auto [text, tracked] :
         {std::pair{"a||b||c||d", "a/b:c:d "}, {"a", "a/ "}, {"a||b||", "a/b: "}, {" ", ""}}) {
        // Clears what is left from before, such as the "4w " of the fixture, so that only this
        // case is compared.
        witness->take();
        world.native.tools->status("com.hollin.android.ext.tools.LEVEL_TRACK_EVENT", text);
        world.run(20_ms);
        EXPECT_EQ(witness->take(), tracked);
    }
}

TEST_F(ToolsExtProxyTest, DescribesTheDevice) {
    EXPECT_EQ(proxy->deviceDescription(), "[Prod: desk][Model: Desk Phone][Man: Android][OS: Linux]");
    world.native.tools->answer("misc.build.constants", "same");
    // Once the build constants all read "same", the Model part is left out. The OS part does not
    // change, so it comes from elsewhere.
    EXPECT_EQ(proxy->deviceDescription(), "[Prod: same][Man: same][OS: Linux]");
}

TEST_F(ToolsExtProxyTest, CarriesTheLogToTheDevice) {
    world.native.tools->answer("log");
    auto calls = make<kit::Calls>(*world.native.tools);
    auto target = make<NativeMobileLogTarget>(proxy->tools);
    // CRITICAL is sent as LEVEL_ERROR, while DEBUG goes out under its own name.
    target->writeLine("Lobby", "gone", LogLevel::CRITICAL);
    target->writeLine("Lobby", "here", LogLevel::DEBUG);
    EXPECT_EQ(calls->take(), R"(log["LEVEL_ERROR","Lobby","gone"]log["LEVEL_DEBUG","Lobby","here"])");
}
