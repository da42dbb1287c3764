#include "common/notes/LoginNotes.hpp"
#include "common/utils/Dates.hpp"
#include "kit/WholeApp.hpp"
#include "model/machines/Slots.hpp"
#include "runtime/file/File.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

struct SlotCache : kit::WholeApp {
    void comeBack() {
        lobby().proxy<OverlayProxy>().closeAll();  // such as the prize of the day
        lobby().send(NotesGuest::GUEST_LOGOUT);
        awaitScreen(GameState::LOGIN);
        screen.tap("guest");
        awaitScreen(GameState::LOBBY);
    }
    static void install(const std::vector<const char*>& ids) {
        for (const char* id : ids)
            for (const rt::Path& file : {machine(id).slotFile(), machine(id).assetsFile()})
                rt::file::write(file, {});
    }
    static const IMobileSlotModel& machine(const char* id) {
        return *lobby().proxy<SlotsProxy>().getSlotById(id);
    }
    std::size_t kept(const std::vector<const char*>& ids) const {
        return std::count_if(ids.begin(), ids.end(),
                             [](const char* id) { return machine(id).isDownloaded(); });
    }
    bool isAskedFor(std::string_view package) const {
        return std::any_of(world.server.log.begin(), world.server.log.end(), [&](const std::string& address) {
            return address.find("slots/slot_" + std::string(package)) != address.npos;
        });
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, SlotCache, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(SlotCache, OnceADayAFifthGoesOfWhatCantBePlayed) {
    const std::vector<const char*> locked{"frogroyal",     "crowncourt",  "midnightvault", "dragonbakery",
                                          "teapotfortune", "moneymeadow", "pearlreef"};
    reachLobby();
    install(locked);
    install({"frostfox"});
    ASSERT_EQ(kept(locked), 7u);
    comeBack();
    EXPECT_EQ(kept(locked), 7u) << "the first login was today";
    world.loop.jumpWallClock(DateUtils::MILLISECONDS_IN_A_DAY + 1_ms);
    comeBack();
    EXPECT_EQ(kept(locked), 5u);
    comeBack();
    EXPECT_EQ(kept(locked), 5u);
    EXPECT_TRUE(machine("frostfox").isDownloaded());
    world.loop.jumpWallClock(31 * DateUtils::MILLISECONDS_IN_A_DAY);
    comeBack();
    EXPECT_EQ(kept(locked) + machine("frostfox").isDownloaded(), 4u) << "not played for long";
}

TEST_P(SlotCache, WhatWasPlayedTwoDaysAgoStays) {
    reachLobby();
    install({"frostfox"});
    for (int times = 0; times < 2; ++times) {
        comeBack();
        world.loop.jumpWallClock(2 * DateUtils::MILLISECONDS_IN_A_DAY);
    }
    EXPECT_TRUE(machine("frostfox").isDownloaded());
}

TEST_P(SlotCache, FetchesWhatWillBeWantedWhereThatCostsNothing) {
    reachLobby();
    EXPECT_FALSE(isAskedFor("honeyhollow"));
    world.native.tools->status("com.hollin.android.ext.tools.LEVEL_SIGNAL_STRENGTH_WIFI", "4");
    comeBack();
    world.run(5_s);
    for (const char* featuredOrNext : {"honeyhollow", "cometcandy"}) EXPECT_TRUE(isAskedFor(featuredOrNext));
    for (const char* other : {"frostfox", "crowncourt", "moonharbour", "pearlreef"})
        EXPECT_FALSE(isAskedFor(other));
}
