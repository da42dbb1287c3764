#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/vip/VipProxy.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"

using namespace kelo;

namespace {

class Vip : public kit::WholeApp {
protected:
    VipProxy& vip() { return lobby().proxy<VipProxy>(); }
    server::Player& player() { return **(rules->state->players.end() - 1); }
    void reload() {
        lobby().bind<LoadVipDataCommand>(rt::Note<>{"load"});
        lobby().send(rt::Note<>{"load"});
        world.run(rt::Ms{500});
    }
    void listen() {
        witness
            ->hear(NotesVip::PLAYER_NEW_VIP_TIER,
                   [](auto& profile) { return std::string(profile->tierName); })
            .hear(NotesPlusMode::PLUS_MODE_ENABLED, "plus")
            .hear(NotesPlusMode::PLUS_MODE_DISABLED, "over")
            .hear(NotesPlusMode::SHOW_PLUS_MODE_FIVE_MINS_REMAINING_GROWL, "five")
            .hear(NotesShowSlotsOverlay::SHOW_RUNNING_OUT_OF_PLUS_MODE_OVERLAY, "soon")
            .hear(NotesShowSlotsOverlay::SHOW_PLUS_MODE_ENDED_OVERLAY, "ended");
        lobby().add(witness);
    }
    rt::Ref<kit::Witness> witness = rt::make<kit::Witness>();
};
INSTANTIATE_TEST_SUITE_P(Phone, Vip, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

}  // namespace

TEST_P(Vip, ATierIsWhatThePointsAreWorth) {
    reachLobby();
    listen();
    EXPECT_EQ(vip().vipTierModels().size(), 9u);
    EXPECT_EQ(vip().vipProfile()->tierName, "BRONZE");
    EXPECT_EQ(vip().multiplier(PlusModeBenefitType::HOURLY_BONUS), 1);
    EXPECT_EQ(vip().getTierByVipPoints(499)->tierName, "SILVER");
    EXPECT_EQ(vip().getTierByVipPoints(500)->tierName, "GOLD");
    EXPECT_EQ(vip().getTierByVipPoints(1e9)->tierName, "ROYAL");

    player().vipPoints = 500;
    reload();
    EXPECT_EQ(witness->take(), "GOLD ");
    EXPECT_EQ(vip().nextTier()->tierName, "PLATINUM");
    EXPECT_EQ(vip().multiplier(PlusModeBenefitType::COIN_PURCHASES), 1.25);
    save("gold");
}

TEST_P(Vip, PlusModeEndsOnTimeAndIsToldOnce) {
    constexpr double MINUTE = 60'000;
    reachLobby();
    listen();
    player().plusUntil = {rt::wallMs() + 8 * MINUTE};
    reload();
    EXPECT_EQ(witness->take(), "plus soon ");
    EXPECT_EQ(vip().plusModeTimeRemainingAsString(), "7 MINS LEFT OF VIP");
    EXPECT_EQ(vip().multiplier(PlusModeBenefitType::DAILY_BONUS), 1.5);
    save("plus");
    reload();
    EXPECT_EQ(witness->take(), "");
    world.run({4 * MINUTE});
    EXPECT_EQ(witness->take(), "five ");
    world.run({4 * MINUTE});
    EXPECT_EQ(witness->take(), "ended over ");
    EXPECT_FALSE(vip().plusModeEnabled());
}
