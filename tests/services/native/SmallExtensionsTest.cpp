/*
 * Exercises the thin wrappers around the web server, advertisers, crash reports and analytics.
 * With a kit::World, calls are recorded on their way to the device and answers or statuses are fed
 * back. The last test has no world, and there each wrapper must answer with its failure value
 * instead of throwing.
 */
#include "services/native/AdvertisersInterface.hpp"
#include "services/native/Calls.hpp"
#include "services/native/GoogleAnalytics.hpp"
#include "services/native/HockeyAppInterface.hpp"
#include "services/native/WebServerInterface.hpp"

using namespace kelo;
using rt::make;

TEST(SmallExtensions, PassOnWhatTheyAreTold) {
    kit::World world;
    const std::string root = world.files.folders.storage.text();
    auto server = make<WebServerInterface>();
    EXPECT_TRUE(server->startWebserver(root));
    server->stopWebserver();
    EXPECT_FALSE(server->isRunning());
    world.run(50_ms);

    auto advertisers = make<AdvertisersInterface>();
    // Attached after the interface is made, so the record holds only what initialiseChartboost
    // sends. The orientation crosses over as lower-case text.
    auto calls = make<kit::Calls>(*world.native.advertisers);
    EXPECT_EQ(advertisers->initialiseChartboost("id", "signed", ChartBoostOrientation::LANDSCAPE_REVERSED),
              AdvertisersInterface::RESULT_SUCCESS);
    EXPECT_EQ(calls->take(), R"(chartboost.start["id","signed","landscape_reversed"])");

    world.native.crashes->answer("hockey.check.updates", true);
    // Only a real boolean counts as consent from the device: true gives true, but the text "yes"
    // gives false.
    world.native.crashes->answer("hockey.check.crashes", "yes");
    auto crashes = make<HockeyAppInterface>();
    EXPECT_TRUE(crashes->checkForUpdates("app"));
    EXPECT_FALSE(crashes->checkForCrashes("app")) << "a text is no flag";
}

TEST(SmallExtensions, TellWhenAnAdvertisementIsClosed) {
    kit::World world;
    auto advertisers = make<AdvertisersInterface>();
    struct Listener : rt::Object {
        void hear(rt::Event&) { ++closed; }
        int closed = 0;
    };
    auto listener = make<Listener>();
    advertisers->events.add(AdvertisersInterface::INTERSTITIAL_CLOSED, listener.get(), &Listener::hear);
    const std::string closed(AdvertisersInterface::INTERSTITIAL_CLOSED);
    // The closing is recognised by the level. The same word as a code under another level raises
    // nothing, so the two statuses count as one.
    world.native.advertisers->status("something else", closed);
    world.native.advertisers->status(closed, "");
    world.run(50_ms);
    EXPECT_EQ(listener->closed, 1);
}

TEST(SmallExtensions, TrackWhileTheyAreStarted) {
    kit::World world;
    auto calls = make<kit::Calls>(*world.native.analytics);
    auto analytics = make<GoogleAnalyticsExtProxy>();
    // Without an id this start has no effect, and the screen view after it is dropped rather than
    // kept for later.
    analytics->start();
    analytics->sendScreenView("too early");
    EXPECT_EQ(calls->take(), "");
    analytics->setGoogleAnalyticsId("UA-1");
    analytics->start();
    // Repeated starts and stops must not reach the device: the two of each below leave one start,
    // one event and one stop in the record.
    analytics->start();
    analytics->sendScreenView("Lobby");
    analytics->stop();
    analytics->stop();
    analytics->sendScreenView("too late");
    EXPECT_EQ(calls->take(), R"(analytics.google.start["UA-1"])"
                             R"(analytics.google.send.event["SCREEN_VIEW","Lobby"])"
                             R"(analytics.google.stop[])");
}

TEST(SmallExtensions, DoNothingOnADeviceWithoutThem) {
    // A bare loop without a World leaves the wrappers with no native half to talk to.
    rt::Loop loop(rt::Loop::Clock::byHand);
    EXPECT_FALSE(make<WebServerInterface>()->startWebserver("/"));
    EXPECT_FALSE(make<HockeyAppInterface>()->disposeOnExit());
    auto advertisers = make<AdvertisersInterface>();
    EXPECT_EQ(advertisers->showAppLovinInterstitial(),
              AdvertisersInterface::RESULT_ERROR_CONTEXT_IS_NOT_INSTANTIATED);
    EXPECT_FALSE(advertisers->handleBackButton());
}
