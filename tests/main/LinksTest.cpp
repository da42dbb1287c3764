#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/offers/Offers.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

struct Links : kit::WholeApp {
    Links() {
        witness->hear(NotesPayment::OPEN_PAYMENT_OFFERS, "store")
            .hear(NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY, "settings")
            .hear(NotesSettings::SEND_APP_BY_EMAIL, "mail")
            .hear(NotesShowSlotsOverlay::SHOW_ACHIEVEMENTS_OVERLAY, "awards")
            .hear(NotesPayment::MAKE_PAYMENT, [](auto& item) { return item->sku; })
            .hear(NotesLobby::SLOT_ICON_SELECTED, [](auto& item) { return item->id(); });
    }
    rt::Ref<kit::Witness> witness = rt::make<kit::Witness>();
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, Links, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(Links, LeadToTheirPlace) {
    witness->hear(NotesVip::SHOW_VIP_OVERLAY, "tiers");
    reachLogin();
    lobby().add(witness);
    lobby().send(NotesApplication::NAVIGATE_TO_PATH, "settings");
    EXPECT_EQ(witness->take(), "") << "nobody has signed in";
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    witness->take();
    for (const auto& [path, expected] : {std::pair{"/settings/", "settings "},
                                         {"Cart", "store "},
                                         {"cart/coins", "store "},
                                         {"cart/gold", ""},
                                         {"vip", "tiers "},
                                         {"VIP/faq", "tiers "},
                                         {"vip/FAQ", ""},
                                         {"invites/email", "mail "},
                                         {"purchase/coins_large", "coins_large "},
                                         {"purchase/gold", ""},
                                         {"trophies", "awards "},
                                         {"badges/canyonrush", "awards "},
                                         {"badges/nosuch", ""},
                                         {"gifts", ""},  // they come from friends, and a guest has none
                                         {"slot/moonharbour/x", "moonharbour "},
                                         {"game/nosuch", ""},
                                         {"slot", ""},
                                         {"//settings", ""},
                                         {"", ""}}) {
        lobby().send(NotesApplication::NAVIGATE_TO_PATH, path);
        EXPECT_EQ(witness->take(), expected) << path;
    }
}

TEST_P(Links, AreFollowedOnceFromAColdStartAndAtAReturn) {
    auto follow = [&](const char* link) {
        world.native.tools->launched = rt::Value::map({{"deepLinkPath", link}});
    };
    follow("slot-moonharbour");
    reachLogin();
    lobby().add(witness);
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(witness->take(), "moonharbour ");
    EXPECT_FALSE(screen.find("Welcome!")) << "who finds her way needs no hint";
    for (const char* link : {"settings", ""}) {
        if (*link) follow(link);
        app->deactivate();
        world.loop.sleep(1_s);
        app->activate();
        world.run(3_s);
        EXPECT_EQ(witness->take(), *link ? "settings " : "");
    }
}

TEST_P(Links, ThatOnlyOpenAPopUpLeaveTheHintForTheFirstMachine) {
    world.native.tools->launched = rt::Value::map({{"deepLinkPath", "settings"}});
    reachLobby();
    awaitSight("Player ID");
    screen.tap("close");
    world.run(1_s);
    EXPECT_TRUE(screen.find("Welcome!"));
}

// The download fails during the login, and then while another pop-up is open.
TEST_P(Links, EndWithOneMessageWhenTheirMachineCannotBeDownloaded) {
    world.native.tools->answer("misc.network.signal.strength", {},
                               {{"com.hollin.android.ext.tools.LEVEL_SIGNAL_STRENGTH_WIFI", "4"}});
    world.native.tools->launched = rt::Value::map({{"deepLinkPath", "slot/starowl"}});
    reachLogin();
    screen.tap("FACEBOOK");
    awaitSight("OK");
    screen.tap("OK");
    awaitSight("ACCEPT");
    lobby().send(NotesApplication::NAVIGATE_TO_PATH, "slot/starowl");
    world.run(10_s);
    app->back();
    awaitSight("OK");
    screen.tap("OK");
    world.run(10_s);
    EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay());
}

TEST_P(Links, WhoseDownloadHasFailedLeaveTheNextMachineItsQuestion) {
    reachLobby();
    auto connect = [](SignalType type) {
        lobby().send(NotesToolsExt::SIGNAL_STRENGTH_CHANGED, SignalStrength{true, type});
    };
    connect(SignalType::WIFI);
    lobby().send(NotesShowSlotsOverlay::SHOW_ACHIEVEMENTS_OVERLAY, {});
    lobby().send(NotesApplication::NAVIGATE_TO_PATH, "slot/starowl");
    world.run(10_s);
    connect(SignalType::GSM);
    screen.tap("BADGES");
    world.run(3_s);
    screen.tap("PLAY THIS SLOT");
    awaitSight("OK");
    screen.tap("OK");
    awaitSight("Mobile Connection Detected");
}
