#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Dates.hpp"
#include "features/social/Permissions.hpp"
#include "features/vip/VipOverlayState.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/awards/Rewards.hpp"
#include "model/offers/MOTD.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/VipProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "texture_ids.hpp"
#include "walk/Walk.hpp"

using namespace kelo;

namespace {

struct LoginWalk : Walk {};
struct LobbyWalk : Walk {};
struct StoreWalk : Walk {};
struct NewsWalk : Walk {};
struct FriendsWalk : Walk {};
struct GameWalk : Walk {};

const auto PHONE = testing::Values(DeviceLayout::PHONE), TABLET = testing::Values(DeviceLayout::TABLET);

const LevelUpModel LEVEL_UP{{.currentLevel = 1}, {.currentLevel = 3, .coinBonus = 300'000}};
Ref<ILobbyItemModel> tile(const char* machine) {
    return lobby().proxy<LobbyIconsProxy>().getSlotItem(machine);
}
Ref<IMobileSlotModel> slotOf(const char* id) {
    return lobby().proxy<SlotsProxy>().getSlotById(id);
}
ShowCompOverlayVO present(CompType type, const char* name) {
    auto present = rt::make<CompVO>();
    present->Type = name;
    present->Amount = 250'000;
    return {.type = type, .comps = std::vector{present}, .total = 250'000};
}

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, LoginWalk, PHONE, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(Layouts, LobbyWalk, PHONE, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(Layouts, StoreWalk, TABLET, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(Layouts, NewsWalk, TABLET, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(Layouts, FriendsWalk, PHONE, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(Layouts, GameWalk, PHONE, kit::nameOfLayout);

TEST_P(LoginWalk, ManyTapsAreOne) {
    using Note = NotesShowSlotsOverlay;
    reachLogin();
    visit({{"login"},
           {"account", tap({"EMAIL"})},
           {"sign-in", tap({"EMAIL", "SIGN IN"})},
           {"sign-up", tap({"EMAIL", "SIGN UP"})},
           {"forgotten-password", tap({"EMAIL", "SIGN IN", "Forgotten your password?"})},
           {"closed-app", send(Note::SHOW_APPLICATION_OFFLINE_OVERLAY, "Closed")},
           {"old-app", send(Note::SHOW_APPLICATION_OUT_OF_DATE)},
           {"fatal-error", send(Note::SHOW_FATAL_ERROR_OVERLAY, "message")},
           {"welcome", [this] {
                rules->options.welcomesPlayers = true;
                screen.tap("guest");
                awaitSight("play now");
            }}});
}

TEST_P(LobbyWalk, ManyTapsAreOne) {
    reachLobby();
    world.run(3_s);
    // The machines are downloaded as soon as the player wants, but that takes long.
    lobby().proxy<ApplicationStatusProxy>().signalStrength.signalType = SignalType::WIFI;
    world.server.staySilent(".module", kit::FakeServer::ALWAYS);
    visit({{"hint"}});
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
    world.run(3_s);
    visit({{"lobby"},
           {"lobby-scrolled",
            [this] {
                screen.drag({900, 300}, {100, 300}, 100_ms);
            }},
           {"settings", tap({"settings"})},
           {"trophies", tap({TextureId::SB_ICON_TROPHIES})},
           {"badges", tap({TextureId::SB_ICON_TROPHIES, "badges"})},
           {"friends-of-guest", tap({TextureId::SB_ICON_GIFTING})},
           {"save-progress", tap({"SAVE PROGRESS"})}});
}

TEST_P(StoreWalk, ManyTapsAreOne) {
    using Note = NotesShowSlotsOverlay;
    reachLobby();
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);
    world.run(3_s);
    auto buy = [](int package) {
        return [=] {
            lobby().send(NotesPayment::MAKE_PAYMENT,
                         lobby().proxy<PaymentsProxy>().coinOffer()->options()[package]);
        };
    };
    visit({{"store", tap({"buy"})},
           {"not-enough-chips", send(NotesPayment::OPEN_PAYMENT_OFFERS, PaymentsOpener::NOT_ENOUGH_COINS)},
           {"thanks",
            [=, this] {
                buy(1)();
                awaitSight("collect");
            }},
           {"thanks-at-once", buy(1)},
           {"bought-slot", send(NotesPayment::PAY_TO_UNLOCK_GAME, slotOf("dragonbakery"))},
           {"plus-info", send(Note::SHOW_PLUS_MODE_INFO_OVERLAY)},
           {"plus-boost", send(Note::SHOW_PLUS_MODE_BOOST_BENEFITS_OVERLAY)},
           {"plus-ended", send(Note::SHOW_PLUS_MODE_ENDED_OVERLAY)},
           {"plus-more", send(Note::SHOW_PLUS_MODE_TELL_ME_MORE_OVERLAY)},
           {"plus-running-out", send(Note::SHOW_RUNNING_OUT_OF_PLUS_MODE_OVERLAY)},
           {"plus-reminder", send(Note::SHOW_PLUS_MODE_MULTIPLIER_REMINDER_OVERLAY)},
           {"vip", tap({"vip"})},
           {"vip-benefits", tap({"vip", "BENEFITS", "help 2"})},
           {"vip-faq", tap({"vip", "FAQ"})},
           {"new-tier",
            send(NotesVip::SHOW_VIP_OVERLAY, rt::make<VipOverlayVO>(VipOverlayState::NEW_TIER_STATE))},
           {"vip-welcome",
            send(NotesVip::SHOW_VIP_OVERLAY, rt::make<VipOverlayVO>(VipOverlayState::WELCOME_STATE))}});
}

TEST_P(NewsWalk, ManyTapsAreOne) {
    using Note = NotesShowSlotsOverlay;
    auto withFiles = rt::make<server::Operator>(server::Operator::Options{});
    world.server.on("/motd/", [=](auto& request) { return kit::answerBy(*withFiles, request); });
    reachLobby();
    lobby().send(NotesGuest::GUEST_LOGOUT);
    awaitScreen(GameState::LOGIN);
    player().Created.ms -= DateUtils::MILLISECONDS_IN_A_DAY;
    player().Level = 5;
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    for (const auto& [place, sight] : {std::pair{"daily-bonus", "COLLECT"}, {"message", "message"}}) {
        awaitSight(sight);
        visit({{place}});
        lobby().proxy<OverlayProxy>().closeAll();
    }
    world.run(3_s);
    visit({{"lobby"},
           {"level-up", send(NotesGameState::PLAYER_HAS_LEVELLED_UP, LEVEL_UP)},
           {"unlocked-slots", send(Note::SHOW_PLAYER_UNLOCKED_SLOT_OVERLAY,
                                   std::vector{slotOf("frostfox"), slotOf("starowl")})},
           {"locked-slot", send(Note::SHOW_SLOT_LEVEL_LOCKED_OVERLAY, tile("frogroyal"))},
           {"slot-with-price", send(Note::SHOW_SLOT_LEVEL_LOCKED_OVERLAY, tile("dragonbakery"))},
           {"premium-slot", send(Note::SHOW_SLOT_P2P_LOCKED_OVERLAY, tile("pearlreef"))},
           {"download", send(Note::SHOW_DOWNLOAD_SLOT_OVERLAY, tile("pocketsevens"))},
           {"present-chips", send(Note::SHOW_COMP_COINS_OVERLAY, present(CompType::COINS, "coins"))},
           {"present-points", send(Note::SHOW_COMP_VIP_OVERLAY, present(CompType::VIP_POINTS, "vippoints"))},
           {"present-slot",
            send(Note::SHOW_COMP_SLOT_OVERLAY, present(CompType::SLOT, "gameskin|dragonbakery"))},
           {"rating", send(Note::SHOW_RATE_ME_OVERLAY)},
           {"trophy", send(NotesAchievements::UPDATE_ACHIEVEMENTS, std::vector{0, 0, 0, 1})},
           {"badge", send(NotesAchievements::UPDATE_ACHIEVEMENTS, std::vector{1})},
           {"no-signal", send(Note::SHOW_NO_SIGNAL_OVERLAY)}});
}

TEST_P(FriendsWalk, ManyTapsAreOne) {
    using Note = NotesShowSlotsOverlay;
    reachLogin();
    screen.tap("FACEBOOK");
    awaitSight("ACCEPT");
    visit({{"gifts"}, {"gifts-accepted", tap({"ACCEPT"})}});
    lobby().proxy<OverlayProxy>().closeAll();
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);
    world.run(3_s);
    visit({{"leaderboard", tap({TextureId::SB_ICON_LEADERBOARD})},
           {"leaderboard-world", tap({TextureId::SB_ICON_LEADERBOARD, "world"})},
           {"friends", tap({TextureId::SB_ICON_GIFTING})},
           {"invitations", send(NotesSocial::INVITE_FRIENDS, FriendIds())},
           {"chips-for-friends", tap({TextureId::SB_ICON_GIFTING, "SEND CHIPS"})},
           {"settings", tap({"settings"})},
           {"shared-level-up", send(NotesGameState::PLAYER_HAS_LEVELLED_UP, LEVEL_UP)},
           {"permission-friends",
            send(Note::SHOW_PERMISSIONS_REQUEST_OVERLAY,
                 PermissionsRequestViewModel{{"user_friends"}, "permissions.user_friends.invites"})},
           {"permission-posts",
            send(Note::SHOW_PUBLISH_PERMISSIONS_REQUEST_OVERLAY,
                 PermissionsRequestViewModel{{"publish_actions"}, "permissions.publish_actions"})},
           {"all-invited", send(Note::SHOW_NO_MORE_INVITES_OVERLAY)}});
}

TEST_P(GameWalk, ManyTapsAreOne) {
    download();
    play();
    world.run(3_s);
    visit({{"game"},
           {"pays", tap({"paytable"})},
           {"plus-toast",
            [] {
                lobby().proxy<VipProxy>().vipProfile()->vipPlusExpiresOn = {rt::wallMs() + 24 * 3600_s};
                lobby().send(NotesPlusMode::SHOW_PLUS_MODE_STANDARD_GROWL);
            }},
           {"poor-player", send(NotesPayment::OPEN_PAYMENT_OFFERS, PaymentsOpener::NOT_ENOUGH_COINS)},
           {"free-spins", [this] {
                rules->forceScreen({"S S S A K", "A K Q J T", "A K Q J T", "A K Q J T"});
                screen.tap("spin");
                awaitSight("free spin");
                world.run(6_s);
            }}});
}
