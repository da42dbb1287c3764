/*
 * Checks how Facebook statuses from the device become typed events, and how a login changes what
 * the proxy reports. Listeners are added to the interface's events before anything is triggered,
 * and world.run then lets the device's answer arrive. The first test goes through the proxy, the
 * second feeds raw statuses to the interface alone.
 */
#include "kit/World.hpp"
#include "services/native/FacebookInterface.hpp"

using namespace kelo;
using rt::make;

namespace {

// Keeps the last event only. The optional stays empty until one arrives, so a missing event can't
// pass for a subtype.
struct Listener : rt::Object {
    void hear(NxFacebookEvent& event) {
        last = event.subtype;
        extraparam = event.extraparam.text();
    }
    std::optional<FacebookSubtype> last;
    std::string extraparam;
};

}  // namespace

TEST(Facebook, LogsInAndOut) {
    kit::World world;
    auto proxy = make<FacebookExtProxy>(false);
    // The events come from the proxy's own interface, so isLoggedIn and the listener follow the
    // same session.
    FacebookInterface& facebook = *proxy->facebookExt;
    auto listener = make<Listener>();
    facebook.events.add(NxFacebookEvent::TYPE_SESSION_LIFECYCLE, listener.get(), &Listener::hear);

    facebook.loginWithFB("app", {"email"});
    world.run(20_ms);
    EXPECT_EQ(listener->last, NxFacebookEvent::SUBTYPE_ACCESS_TOKEN);
    EXPECT_EQ(listener->extraparam, "local-token-1001");
    EXPECT_TRUE(proxy->isLoggedIn());
    // Only "email" was asked for, so the list is more than the request repeated.
    EXPECT_EQ(facebook.getPermissions(), (FacebookInterface::Texts{"email", "installed", "public_profile"}));
    facebook.logoutFromFB();
    world.run(20_ms);
    EXPECT_EQ(listener->last, NxFacebookEvent::SUBTYPE_CLOSE);
    EXPECT_FALSE(proxy->isLoggedIn());
}

TEST(Facebook, TellsFailuresApart) {
    kit::World world;
    using E = NxFacebookEvent;
    auto facebook = make<FacebookInterface>(false);
    struct Case {
        const char *level, *code;
        std::string_view type;
        FacebookSubtype subtype;
    };
    // The level alone doesn't settle the result: under LEVEL_DIALOG_FEED_SUCCESS a code with
    // PROGRESS gives progress and one with ERROR_GENERIC gives an error. A failed login has no
    // subtype of its own, unlike a cancelled one.
    const Case cases[] = {
        {"LEVEL_ERROR", "CODE_ERROR_USER_CANCEL", E::TYPE_ERROR, E::SUBTYPE_ERROR_USER_CANCEL},
        {"LEVEL_ERROR", "SESSION_CLOSED_LOGIN_FAILED", E::TYPE_ERROR, E::SUBTYPE_ERROR},
        {"LEVEL_DIALOG_FEED_SUCCESS", "CODE_DIALOG_FEED_REQUEST_SUCCESS_PROGRESS", E::TYPE_DIALOG_FEED,
         E::SUBTYPE_PROGRESS},
        {"LEVEL_DIALOG_FEED_SUCCESS", "CODE_DIALOG_FEED_REQUEST_ERROR_GENERIC", E::TYPE_DIALOG_FEED,
         E::SUBTYPE_ERROR},
    };
    for (const Case& each : cases) {
        auto listener = make<Listener>();
        facebook->events.add(each.type, listener.get(), &Listener::hear);
        const std::string family = "com.hollin.android.ext.fb.";
        world.native.social->status(family + each.level, family + each.code);
        world.run(20_ms);
        EXPECT_EQ(listener->last, each.subtype) << each.code;
        // The code is passed on whole, with its prefix, even where the subtype has already been
        // read from it.
        EXPECT_EQ(listener->extraparam, family + each.code);
    }
}
