// tour [FOLDER]: plays the app as its players do, and leaves pictures of the screens in the folder.

#include <unistd.h>

#include <filesystem>
#include <iostream>

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Numbers.hpp"
#include "features/lobby/data/LobbyItems.hpp"
#include "features/payments/OfferLoads.hpp"
#include "features/profile/LevelProgress.hpp"
#include "journeys/Journey.hpp"
#include "main/Start.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "texture_ids.hpp"

using kelo::GameState;

namespace {

bool isDownloaded(const char* machine) {
    auto slot = kelo::lobby().proxy<kelo::SlotsProxy>().getSlotById(machine);
    return slot && slot->isDownloaded();
}

// Machines get their pictures, and some come by themselves. Another is on its way, given up, and then downloaded for
// good.
void chooseMachine(Journey& journey) {
    constexpr int SLOW = 40'000;  // bytes a second
    journey.awaitSight("lobby", [] {
        const auto& tiles = kelo::lobby().proxy<kelo::LobbyIconsProxy>().slotLobbyItems();
        return !tiles.empty() && isDownloaded("honeyhollow") && isDownloaded("cometcandy") &&
               std::all_of(tiles.begin(), tiles.end(), [](auto& tile) { return tile->picture.has_value(); });
    });
    journey.seek("frostfox");
    int& speed = journey.server.rules->options.bytesPerSecond;
    journey.seek("frostfox");
    speed = SLOW;
    journey.tap("frostfox");
    journey.await("Downloading", "lobby-loading");
    journey.tap("frostfox");
    speed = 0;
    journey.tap("frostfox");
    journey.awaitSight("lobby-ready", [] { return isDownloaded("frostfox"); });
}

// The one that has come is played once, and wins.
void playMachine(Journey& journey) {
    kelo::lobby().send(kelo::NotesApplication::NAVIGATE_TO_PATH, "slot/frostfox");  // as a link does
    journey.await("spin", "slot");
    journey.server.rules->forceScreen({"A N A K T", "N A W T Q", "P4 Q W J N", "K J T P3 P4"});
    journey.tap("spin");
    journey.await("You win 85", "slot-won");
    journey.tap("lobby");
    journey.awaitScreen(GameState::LOBBY, "lobby-after-slot");
}

// The game that the app brings along: a win, free spins, which are a step towards a badge, and the way back meanwhile.
void playCanyonRush(Journey& journey) {
    journey.flick(0.9);  // back to the start
    journey.seek("canyonrush");
    journey.tap("canyonrush");
    journey.await("reels", "canyon-rest");
    journey.tap("paytable");
    journey.await("close paytable", "canyon-paytable");
    journey.tap("close paytable");
    journey.server.rules->forceScreen({"A N A K T", "N A W T Q", "P4 Q W J N", "K J T P3 P4"});
    journey.tap("spin");
    journey.await("75.00", "canyon-win");
    journey.tap("reels");
    journey.server.rules->forceScreen({"S N A K T", "N S Q T Q", "P4 Q S J N", "K J T P3 P4"});
    journey.tap("spin");
    journey.await("Badge progress", "badge-toast");
    journey.tap("lobby");
    journey.awaitScreen(GameState::LOBBY, "lobby-after-canyon");
}

// Locks tell how they are opened. Then a new level has opened two machines.
void meetLocks(Journey& journey) {
    journey.flick(0.9);  // back to the start
    journey.seek("pearlreef");
    journey.tap("pearlreef");
    journey.await("Premium slot", "lobby-premium");
    journey.tap("close");
    journey.seek("frogroyal");
    journey.tap("frogroyal");
    journey.await("SLOT LOCKED", "lobby-level-lock");
    journey.tap("OK");
    journey.seek("dragonbakery");
    journey.tap("dragonbakery");
    journey.await(kelo::lobby().proxy<kelo::PaymentsProxy>().slotKey()->nominalValueAsString,
                  "lobby-level-unlock-now");
    journey.tap("close");
    kelo::lobby().send(kelo::NotesGameState::PLAYER_HAS_LEVELLED_UP,
                       {{.currentLevel = 1}, {.currentLevel = 3, .coinBonus = 300'000}});
    journey.await("Level 3", "level-up");
    journey.tap("Share 500 free chips with the first 5 friends");  // a guest would have to sign in
    journey.tap("COLLECT");
    journey.await("NEXT", "lobby-unlocked");
    journey.tap("NEXT");
    journey.await("PLAY NOW", "lobby-unlocked-last");
    journey.tap("LATER");
}

// What is new today, one picture after the other.
void readMessages(Journey& journey) {
    const auto& overlays = kelo::lobby().proxy<kelo::OverlayProxy>();
    kelo::OverlayVO last = overlays.activeOverlay();
    for (const char* sight : {"message-offer", "message", "message-next"}) {
        journey.awaitSight(sight,
                           [&] { return overlays.isShowingOverlay() && overlays.activeOverlay() != last; });
        last = overlays.activeOverlay();
        journey.tap("close");
    }
    journey.awaitSight("lobby-quiet", [&] { return !overlays.isShowingOverlay(); });
}

// A package of coins lifts the player to another tier.
void buyCoins(Journey& journey) {
    journey.awaitSight("lobby-quiet-again",
                       [] { return !kelo::lobby().proxy<kelo::OverlayProxy>().isShowingOverlay(); });
    journey.tap("buy");
    journey.await("coins_huge", "store");
    journey.tap("coins_huge");
    journey.await("collect", "purchase");
    journey.tap("collect");
    journey.await("More chips with every package", "purchase-welcome");
    journey.await("collect", "purchase-welcome-read");
    journey.tap("collect");
    journey.await("LATER", "purchase-benefits");
    journey.tap("LATER");
    journey.await("Continue as guest", "purchase-saved");
    journey.tap("Continue as guest");
    journey.awaitSight("lobby-silver",
                       [] { return !kelo::lobby().proxy<kelo::OverlayProxy>().isShowingOverlay(); });
}

// What the new tier is worth.
void readBenefits(Journey& journey) {
    journey.tap("vip");
    journey.await("OVERVIEW", "vip-overview");
    journey.tap("BENEFITS");
    journey.await("help 3", "vip-benefits-plain");
    journey.tap("help 3");
    journey.await("A bigger bonus every time you collect.", "vip-benefits");
    journey.tap("FAQ");
    journey.await("Scroll for more", "vip-faq");
    journey.tap(kelo::phoneOrTablet("close", "vip"));
    journey.awaitSight("lobby-after-vip",
                       [] { return !kelo::lobby().proxy<kelo::OverlayProxy>().isShowingOverlay(); });
}

// A new guest comes in, leaves and comes back the next day: the same one, with the same coins, and gets the day's prize.
void comeBack(Journey& journey) {
    journey.startApp();
    journey.tap("guest");
    journey.await("play now", "welcome");
    journey.tap("welcome");
    journey.await("Welcome!", "lobby-hint");
    kelo::server::Player& player = **(journey.server.rules->state->players.end() - 1);
    player.profile->Coins = 1'234'500;
    player.profile->Created.ms -= kelo::DateUtils::MILLISECONDS_IN_A_DAY;
    give(*journey.server.rules, player, "coins", 250'000, "Thank you for your patience");
    give(*journey.server.rules, player, "coins", 1'000'000, "Happy anniversary!");
    journey.quitApp();

    journey.startApp();
    journey.tap("guest");
    journey.await("12,345", "lobby-again");
    journey.await("12,500", "comp-coins");
    journey.tap("COLLECT");
    journey.await(kelo::formatCoins(player.profile->Coins - 2'484'500), "daily-prize");
    journey.tap("COLLECT");
    readMessages(journey);
    journey.tap("settings");
    journey.await("Player ID", "settings");
    journey.tap("close");
    chooseMachine(journey);
    playMachine(journey);
    playCanyonRush(journey);
    journey.flick(-0.8);
    journey.awaitSight("lobby-more", [] { return true; });
    meetLocks(journey);
    buyCoins(journey);
    readBenefits(journey);
}

// Two friends have sent coins and get some back. Others are invited.
void thankFriends(Journey& journey) {
    journey.await("ACCEPT", "gifts-received");
    journey.tap("ACCEPT");
    journey.await("SEND BACK", "gifts-accepted");
    journey.tap("SEND BACK");
    journey.await("2 of 61 Friends", "friend-selector");
    journey.tap("SEND CHIPS");
    journey.await("Thank you for saving your progress!", "comp-saved");
    journey.tap("COLLECT");
    kelo::lobby().send(kelo::NotesSocial::INVITE_FRIENDS);
    journey.await("0 of 60 Friends", "friend-selector-invite");
}

// What can be won, and who has won most.
void compareAwards(Journey& journey) {
    kelo::lobby().proxy<kelo::OverlayProxy>().closeAll();
    journey.awaitSight("lobby-friends",
                       [] { return !kelo::lobby().proxy<kelo::OverlayProxy>().isShowingOverlay(); });
    journey.tap(kelo::TextureId::SB_ICON_TROPHIES);
    journey.await("Buddy", "trophies");
    journey.tap("Buddy");
    journey.await("Accept two gifts from friends.", "trophies-detail");
    journey.tap("badges");
    journey.await("CanyonFreeSpins", "badges");
    journey.tap("CanyonFreeSpins");
    journey.awaitSight("badges-detail", [] { return true; });
    journey.tap("close");
    journey.awaitSight("lobby-awards",
                       [] { return !kelo::lobby().proxy<kelo::OverlayProxy>().isShowingOverlay(); });
    journey.tap(kelo::TextureId::SB_ICON_LEADERBOARD);
    journey.await("90,000", "leaderboard-friends");
    journey.tap("world");
    journey.await("90,000", "leaderboard-world");
    journey.tap("close");
}

// A guest who has something to lose saves it with an account of the social network.
void saveProgress(Journey& journey) {
    for (auto& player : journey.server.rules->state->players) player->profile->Coins = 200'000'000;
    journey.startApp();
    journey.tap("guest");
    journey.awaitScreen(GameState::LOBBY, "lobby-rich");
    journey.await("SAVE YOUR PROGRESS", "save-progress");
    journey.tap("Why should I log in?");
    journey.await("Keep your chips", "save-progress-why");
    journey.server.rules->failNext("GetPlayerProfile", 5);  // or the lobby would be there at once
    journey.tap("FACEBOOK");
    journey.await("Welcome Ada", "login-welcome");
    journey.await("2,005,000", "lobby-saved");  // with the bonus for saving
    thankFriends(journey);
    compareAwards(journey);
    kelo::lobby().send(kelo::NotesFacebook::FACEBOOK_LOGOUT, true);
    journey.await("guest", "login-last-time");
}

// A new player signs up, confirms her address and comes in, the next time by herself.
void signUp(Journey& journey) {
    journey.startApp();
    journey.tap("EMAIL");
    journey.await("SIGN UP", "account-start");
    journey.tap("SIGN UP");
    journey.await("repetition", "account-signup");
    journey.showKeyboard(true);
    journey.type("e-mail", "ana@example.com");
    journey.type("password", "sesame1");
    journey.type("repetition", "sesame1");
    journey.await("repetition", "account-signup-keyboard");
    journey.showKeyboard(false);
    journey.tap("Sign up");
    journey.await("back", "account-signup-filled");
    journey.tap("send");
    journey.await("SEND AGAIN", "account-checkmail");
    journey.awaitScreen(GameState::LOBBY, "account-lobby");
    journey.quitApp();
    journey.startApp();
    journey.awaitScreen(GameState::LOBBY, "account-lobby-again");
}

// She leaves, has forgotten the password when she wants to come back, and asks for a new one.
void forgetPassword(Journey& journey) {
    kelo::lobby().proxy<kelo::OverlayProxy>().closeAll();  // the news of the day
    journey.tap("settings");
    journey.await("Log out", "account-settings");
    journey.tap("Log out");
    journey.await("EMAIL", "account-login");
    journey.tap("EMAIL");
    journey.await("SIGN IN", "account-start-again");
    journey.tap("SIGN IN");
    journey.await("password", "account-signin-empty");
    journey.showKeyboard(true);
    journey.type("password", "sesame2");
    journey.await("send", "account-signin-keyboard");
    journey.showKeyboard(false);
    journey.await("send", "account-signin");
    journey.tap("send");
    journey.await("This password is not right", "account-signin-feedback");
    journey.tap("RESET");
    journey.await("SEND", "account-reset");
    journey.tap("SEND");
    journey.await("SEND AGAIN", "account-checkmail-reset");
    journey.quitApp();
}

// The server is gone when the player wants to come in. Once it is back, the login screen works again.
void loseServer(Journey& journey) {
    journey.startApp();
    int port = journey.server.port();
    journey.server.stop();
    journey.tap("guest");
    journey.await("OK", "no-server");
    journey.tap("OK");
    journey.await("guest", "login-again");
    if (!journey.server.start(port)) throw std::runtime_error("the server's port is taken");
    journey.tap("guest");
    journey.awaitScreen(GameState::LOBBY, "lobby-at-last");
}

}  // namespace

int main(int count, char** arguments) {
    const std::string files =
        (std::filesystem::temp_directory_path() / ("tour-" + std::to_string(getpid()))).string();
    const std::string shots = count > 1 ? arguments[1] : "";
    int result = 0;
    try {
        Journey phone({"phone", rt::DeviceProfile::PHONE, rt::Path(files), shots}),
            tablet({"tablet", rt::DeviceProfile::TABLET, rt::Path(files), shots});
        for (Journey* journey : {&phone, &tablet}) {
            comeBack(*journey);
            journey->quitApp();
        }
        loseServer(phone);
        phone.quitApp();
        for (Journey* journey : {&phone, &tablet}) {
            saveProgress(*journey);
            journey->quitApp();
            signUp(*journey);
            forgetPassword(*journey);
            journey->quitApp();
        }
    } catch (const std::exception& error) {
        std::cerr << "tour: " << error.what() << "\n";
        result = 1;
    }
    std::filesystem::remove_all(files);
    return result;
}
