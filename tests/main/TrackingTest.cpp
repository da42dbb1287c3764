#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "kit/WholeApp.hpp"
#include "runtime/sound/Sound.hpp"

using namespace kelo;

namespace {

struct Tracking : kit::WholeApp {
    Tracking() {
        world.native.analytics->on("analytics.google.send.event",
                                   [this](const rt::Value& event) { screens += event[1].text() + ", "; });
    }
    std::string screens;
};

int soundsPlayed() {
    int count = 0;
    rt::Object::each([&](rt::Object& object) {
        if (auto* channel = dynamic_cast<rt::Channel*>(&object)) count += !channel->closed();
    });
    return count;
}

}  // namespace

TEST_P(Tracking, FollowsThePlayerFromScreenToScreen) {
    reachLobby();
    EXPECT_EQ(screens, "Startup, Login, Login Bootstrap, Lobby, ");
    auto returnToApp = [&] {
        screens.clear();
        app->deactivate();
        app->activate();
        world.run(1_s);
        return screens;
    };
    EXPECT_EQ(returnToApp(), "Lobby, ");
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
    lobby().send(NotesPayment::OPEN_PAYMENT_OFFERS, {});
    awaitSight("coins_small");
    EXPECT_EQ(returnToApp(), "Payments, ");
}

TEST_P(Tracking, PopUpsCanBeHeard) {
    reachLobby();
    const int before = soundsPlayed();
    lobby().send(NotesShowSlotsOverlay::SHOW_NO_SIGNAL_OVERLAY);
    EXPECT_EQ(soundsPlayed(), before + 1);
}

INSTANTIATE_TEST_SUITE_P(Layouts, Tracking, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);
