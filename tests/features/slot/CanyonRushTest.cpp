#include "SlotInTheApp.hpp"

using namespace kelo;

namespace {

struct CanyonRushInTheApp : SlotInTheApp {
    void open() {
        lobby().send(NotesLobby::SLOT_ICON_SELECTED,
                     lobby().proxy<LobbyIconsProxy>().getSlotItem("canyonrush"));
        await("the handshake", [] { return slots().performedHandshake(); });
    }
};
INSTANTIATE_TEST_SUITE_P(Layouts, CanyonRushInTheApp, testing::Values(DeviceLayout::PHONE),
                         kit::nameOfLayout);

}  // namespace

// Some answers are late and some are lost on their way, also those that begin a round of free spins.
TEST_P(CanyonRushInTheApp, ShowsTheCoinsOfTheServerAfterEachSpin) {
    constexpr int SPINS = 40;
    constexpr rt::Ms LATE{3000}, SPIN{6000};
    const std::vector<std::string> FREE_SPINS{"S N A K T", "N S Q T Q", "P4 Q S J N", "K J T P3 P4"};
    reachLobby();
    player().Coins = 100'000'000;
    open();
    int free = 0;
    for (int spin = 0; spin < SPINS; ++spin) {
        player().Xp = 0;  // no new level comes between
        if (spin % 20 == 7) rules->forceScreen(FREE_SPINS);
        if (spin % 5 == 2) world.server.cutShort("/Slots/amf");
        if (spin % 7 == 3) world.server.delay("/Slots/amf", LATE);
        free += !rules->state->players.back()->rounds.empty();
        screen.tap("reels");
        world.run({SPIN.count + LATE.count});
        ASSERT_EQ(coins(), player().Coins) << "after " << spin << " spins";
    }
    EXPECT_GT(free, 0);
    EXPECT_LT(free, SPINS - 7);
}
