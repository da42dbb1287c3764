#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/profile/ProfileBar.hpp"
#include "features/Register.hpp"
#include "kit/Search.hpp"
#include "kit/ViewTest.hpp"
#include "kit/Witness.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/awards/Rewards.hpp"
#include "model/player/VipProxy.hpp"
#include "model/Register.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayContainer.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/Register.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/ViewState.hpp"
#include "texture_ids.hpp"

using namespace kelo;
using rt::make;

namespace {

// The bar above an empty lobby, as a player sees it.
struct ProfileBarTest : kit::ViewTest {
    ProfileBarTest() {
        NUMBER_FORMATTER_INSTANCE = NumberFormatterBuilder().useEnglishDefaults().build();
        registerOverlay(core);
        registerModel(core);
        registerProfile(core);
        core.add(make<MobileAssetsManagerProxy>(assets, pictures()));
        core.add(make<BonusAllocationProxy>());
        core.add(make<VipProxy>());
        core.add(make<ViewStateProxy>());
        core.add(make<OverlayProxy>());
        core.add(make<BalanceProxy>());
        witness->hear(NotesLobbyView::RESET_LOBBY_VIEW_POSITION, "home")
            .hear(NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY, "settings");
        core.add(witness);
        screen.stage->setClearColour(0x401018);
        bar = screen.root().add(make<ProfileBar>(*assets, rt::Rect{0, 0, size.width, size.height}));
        core.add(make<ProfileBarMediator>(bar));
        core.send(NotesViewState::SET_STATE, GameState::LOBBY);
    }
    void showLobby() {
        core.send(NotesLobby::ENOUGH_LOBBY_ICONS_LOADED_TO_SHOW);
        world.run(50_ms);
    }
    void progress(unsigned level, double xp) {
        core.send(NotesGameState::LEVEL_PROGRESS_UPDATED, {.currentLevel = level,
                                                           .currentXp = xp,
                                                           .xpRequiredForCurrentLevel = 400,
                                                           .xpRequiredForNextLevel = 600});
    }
    rt::Ref<kit::Witness> witness = make<kit::Witness>();
    rt::Ref<ProfileBar> bar;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, ProfileBarTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(ProfileBarTest, ShowsCoinsAndLevelOnceTheLobbyIsThere) {
    EXPECT_FALSE(bar->visible());
    core.send(NotesBalance::BALANCE_UPDATED, 123'456'700);
    progress(5, 500);
    world.run(1_s);
    showLobby();
    save("bar");
    EXPECT_TRUE(screen.find("1,234,567"));
    EXPECT_TRUE(screen.find("5"));

    core.send(NotesBalance::BALANCE_UPDATED, 223'456'700);
    progress(5, 590);
    world.run(150_ms);
    EXPECT_FALSE(screen.find("2,234,567")) << "it counts up";
    save("bar-growing");
    world.run(1_s);
    EXPECT_TRUE(screen.find("2,234,567"));
}

TEST_P(ProfileBarTest, TheBarNeverLooksEmptyWhenANewLevelBegins) {
    showLobby();
    progress(5, 598);
    progress(6, 420);
    const rt::Point filled =
        bar->levelProgress->toStage({0.05 * bar->levelProgress->width(), bar->levelProgress->height() / 2});
    for (int frame = 0; frame < 10; ++frame) {
        world.run(100_ms);
        EXPECT_GT(screen.colourAt(filled) >> 16, 0x80u) << frame;
    }
}

TEST_P(ProfileBarTest, OffersWhatFitsTheScreen) {
    struct Case {
        GameState state;
        bool lobby, home, settings;
    };
    for (auto [state, lobby, home, settings] : {Case{GameState::LOGIN, false, false, true},
                                                {GameState::PLAYING_SLOT, true, false, false},
                                                {GameState::LOBBY, false, true, true}}) {
        showLobby();
        core.send(NotesViewState::SET_STATE, state);
        EXPECT_FALSE(bar->visible()) << valueOf(state);
        EXPECT_EQ(bar->lobbyButton->visible(), lobby) << valueOf(state);
        EXPECT_EQ(bar->homeButton->visible(), home) << valueOf(state);
        EXPECT_EQ(bar->settingsButton->visible(), settings) << valueOf(state);
    }
    showLobby();
    for (auto [button, asked] : {std::pair{bar->homeButton, "home "}, {bar->settingsButton, "settings "}}) {
        screen.tap(kit::middleOf(*button));
        EXPECT_EQ(witness->take(), asked);
    }
}

TEST_P(ProfileBarTest, TellsTheXpForAWhile) {
    progress(5, 1234);
    showLobby();
    EXPECT_FALSE(screen.find("1,234 XP"));
    screen.tap("5");
    world.run(1_s);
    EXPECT_TRUE(screen.find("1,234 XP"));
    save("bar-xp");
    world.run(3_s);
    EXPECT_FALSE(screen.find("1,234 XP"));
}

// The coins fly over the pop-up that gives them, and the bar is not darkened meanwhile. The balance changes when they
// land.
TEST_P(ProfileBarTest, WhatThePlayerGetsFliesToTheBar) {
    const rt::Rect area{0, 0, size.width, size.height};
    core.add(make<OverlayContainerMediator>(screen.root().add(make<OverlayContainerView>(area))));
    showLobby();
    const rt::Point from{size.width / 2, size.height / 2}, onBar = kit::middleOf(*bar->settingsButton);
    const std::uint32_t bright = screen.colourAt(onBar);
    core.send(NotesOverlay::SEQUENCE_STARTED);
    world.run(50_ms);
    const std::uint32_t dark = screen.colourAt(onBar);
    EXPECT_NE(dark, bright);

    auto& purse = core.proxy<BalanceProxy>();
    core.send(NotesAnimation::DO_COINS_TO_BALANCE, {from, 250'000, purse.addLater(250'000)});
    core.send(NotesBonus::DO_COLLECTION_ANIMATION,
              {from, TextureId::PAYMENT_COMPLETE_COLLECTION_VIP, CollectionType::VIP});
    world.run(0.8_s);
    save("flights");
    EXPECT_TRUE(screen.find("+2,500"));
    EXPECT_EQ(purse.balance(), 0);
    EXPECT_EQ(screen.colourAt(onBar), bright);
    screen.tap(onBar);
    EXPECT_EQ(witness->take(), "") << "the pop-up alone takes touches";
    core.proxy<OverlayProxy>().addOverlay(make<BaseSlotsOverlayMediator>(
        "next", make<SimpleMessageOverlay>(*assets, Message{.title = "next", .text = "next"})));
    EXPECT_FALSE(core.proxy<OverlayProxy>().isShowingOverlay()) << "it would open under them";
    world.run(300_ms);
    EXPECT_EQ(purse.balance(), 250'000);
    world.run(700_ms);
    save("flights-landing");
    world.run(3_s);
    EXPECT_FALSE(screen.find("+2,500"));
    EXPECT_TRUE(core.proxy<OverlayProxy>().isShowingOverlay());
    EXPECT_EQ(screen.colourAt(onBar), dark);
}

TEST_P(ProfileBarTest, ALongSumStaysOnALargeScreen) {
    showLobby();
    screen.root().setScale(1.25);  // the screen is larger than the design
    core.send(NotesAnimation::DO_COINS_TO_BALANCE, {rt::Point{size.width, 300}, 1'234'567'800});
    world.run(0.8_s);
    save("long-sum");
    const auto& sum = dynamic_cast<const rt::Text&>(*screen.find("+12,345,678"));
    EXPECT_LE(sum.toStage({sum.textBounds().right(), 0}).x, size.width);
}

// On a phone the store covers the bar, and has a balance of its own.
TEST_P(ProfileBarTest, CoinsFlyToTheBalanceThatThePlayerSees) {
    showLobby();
    auto balance = screen.root().add(make<BalanceView>(*assets, 300));
    balance->setPosition({100, 300});
    balance->setAlpha(0);  // so that only the coins that land there are visible
    core.add(make<BalanceViewMediator>(BalanceViewMediator::BALANCE_MEDIATOR_NAME, balance));
    const rt::Point landing = balance->globalAnimationPosition() + rt::Point{25, 25};
    const std::uint32_t before = screen.colourAt(landing);
    core.send(NotesAnimation::DO_COINS_TO_BALANCE, {rt::Point{600, 400}, 100});
    world.run(0.95_s);
    save("flight-to-store");
    EXPECT_NE(screen.colourAt(landing), before);
}
