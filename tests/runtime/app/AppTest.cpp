/*
 * Drives the fake app of the test world through its life, its back key and the opening of
 * addresses. Listeners append words to one string, so a test compares both what was heard and in
 * which order.
 */
#include "kit/World.hpp"

using namespace rt;

namespace {

struct Listener : Object {};

struct AppTest : testing::Test {
    auto note(std::string what) {
        return [this, what] { heard += what + " "; };
    }
    kit::World world;
    Ref<Listener> listener = make<Listener>();
    // Taken from world, which therefore has to be declared first.
    Ref<kit::FakeApp> app{&world.app};
    std::string heard;
};

}  // namespace

TEST_F(AppTest, StoresSaveAfterEverybodyHasHeardEvenWhenAListenerFails) {
    world.expectError("deaf");
    app->sigSave.add(listener.get(), note("save"));
    app->sigDeactivate.add(listener.get(), [] { fail(1, "deaf"); });
    app->sigDeactivate.add(listener.get(), note("deactivate"));
    app->sigActivate.add(listener.get(), note("activate"));
    app->sigExiting.add(listener.get(), note("exiting"));
    // The first activate is silent, as are the second deactivate and the second exit: only a
    // change is announced. Saving follows deactivate and exiting although it was added first.
    app->activate();
    app->deactivate();
    app->deactivate();
    app->activate();
    app->exit();
    app->exit();
    EXPECT_EQ(heard, "deactivate save activate exiting save ");
}

TEST_F(AppTest, TheBackKeyLeavesUnlessPrevented) {
    Id prevention = app->sigBack.add(listener.get(), [](Event& event) { event.preventDefault(); });
    app->back();
    EXPECT_FALSE(app->hasLeft);
    listener->end(prevention);
    app->back();
    EXPECT_TRUE(app->hasLeft);
}

TEST_F(AppTest, OpensOnlyAddressesOfKnownApps) {
    const std::vector<std::string> GOOD{"https://host/", "mailto:a@b", "market://details?id=x",
                                        "amzn://apps"};
    for (const std::string& address : GOOD) app->openAddress(address);
    // None of these may show up in opened; httpsx proves that the whole scheme counts.
    for (auto address : {"file:///etc/passwd", "javascript:x", "", "/bin/sh", "httpsx://host", "--help"})
        app->openAddress(address);
    EXPECT_EQ(app->opened, GOOD);
}
