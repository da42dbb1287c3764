#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <iostream>

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Dates.hpp"
#include "features/gifts/Gifts.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "journeys/Journey.hpp"
#include "main/Start.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/Balance.hpp"
#include "model/player/LevelProgress.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "texture_ids.hpp"

using kelo::GameState;

namespace {

constexpr const char* HELP = R"(tour [FOLDER]
    plays the app as its players do, which takes minutes, and leaves pictures of the screens in the folder
)";

bool isDownloaded(const char* machine) {
    auto slot = kelo::lobby().proxy<kelo::SlotsProxy>().getSlotById(machine);
    return slot && slot->isDownloaded();
}

// The machines get their pictures, and some are downloaded automatically. The player starts to download another one,
// cancels that, and then downloads it completely.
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

// Plays the downloaded machine for one spin, which wins.
void playMachine(Journey& journey) {
    kelo::lobby().send(kelo::NotesApplication::NAVIGATE_TO_PATH, "slot/frostfox");  // as a link does
    journey.await("spin", "slot");
    journey.tap("paytable");
    journey.await("close paytable", "slot-pays");
    journey.tap("close paytable");
    journey.server.rules->forceScreen({"A 10 J BELL Q", "HERO HERO WILD CHARM K", "CHARM K A 10 J"});
    journey.tap("spin");
    journey.await("Win 120", "slot-won");
    journey.tap("lobby");
    journey.awaitScreen(GameState::LOBBY, "lobby-after-slot");
}

using Screen = std::vector<std::string>;  // of the reels, row by row
const Screen WIN{"A N A K T", "N A W T Q", "P4 Q W J N", "K J T P3 P4"},
    BIG_WIN{"N P1 P1 P2 P1", "Q A J P2 A", "P1 N J N Q", "A N P1 W K"},
    HERD{"P1 K J K P4", "T S Q T N", "S A T P3 J", "N P3 K J Q"},
    FREE_SPINS{"S N A K T", "N S Q T Q", "P4 Q S J N", "K J T P3 P4"};

void spin(Journey& journey, const char* button, const Screen& screen) {
    journey.server.rules->forceScreen(screen, {1, 0});  // multipliers: 3 and 2
    journey.tap(button);
}

// Plays a round of free spins, from the spin that wins it to its end. The player leaves the game in the middle of a
// spin, and comes back.
void playFreeSpins(Journey& journey) {
    spin(journey, "spin", FREE_SPINS);
    journey.awaitGrown("You Won", "canyon-dialog-won");
    // The spin was a step towards a badge. The toast waits until the game has shown the free spins that were won.
    journey.await("New badge star!", "badge-toast");
    spin(journey, "free spin", WIN);
    journey.await("Win 510", "canyon-freespins");
    spin(journey, "free spin", FREE_SPINS);
    journey.awaitGrown("RETRIGGER", "canyon-dialog-retrigger");
    journey.tap("free spin");
    journey.tap("lobby");
    journey.awaitScreen(GameState::LOBBY, "lobby-after-canyon");
    journey.server.rules->player().rounds.back()->remaining = 1;
    journey.seek("canyonrush");
    journey.tap("canyonrush");
    journey.await("reels", "canyon-again");
    spin(journey, "free spin", WIN);
    journey.awaitGrown("Bonus Complete", "canyon-dialog-summary");
}

// Plays the game that is installed with the app.
void playCanyonRush(Journey& journey) {
    journey.flick(0.9);  // back to the start
    journey.seek("canyonrush");
    journey.tap("canyonrush");
    journey.await("reels", "canyon-rest");
    journey.tap("paytable");
    journey.await("close paytable", "canyon-paytable");
    journey.tap("close paytable");
    spin(journey, "spin", WIN);
    journey.await("Win 85.00", "canyon-win");
    spin(journey, "spin", HERD);
    journey.await("herd", "canyon-stampede", 300_ms);  // while the herd is in the middle of the reels
    spin(journey, "spin", BIG_WIN);
    journey.await("Win 600", "canyon-bigwin-begun");
    journey.await("Win 600", "canyon-bigwin");
    playFreeSpins(journey);
    journey.tap("lobby");
    journey.awaitScreen(GameState::LOBBY, "lobby-after-free-spins");
}

// A spin brings the player to another level.
void reachLevel(Journey& journey) {
    kelo::lobby().send(kelo::NotesApplication::NAVIGATE_TO_PATH, "slot/canyonrush");
    journey.await("reels", "canyon-last");
    kelo::SlotsPlayerProfile& profile = *journey.server.rules->player().profile;
    profile.Xp = 5999;
    journey.tap("spin");
    journey.await("Level 4", "canyon-level-up");
    profile.Xp = 0;  // later journeys start as beginners again
    profile.Level = 1;
}

// The player taps locked machines, which explain how to unlock them. Then a new level unlocks two machines.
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
    journey.await("3,000", "level-up");
    journey.tap("COLLECT");
    journey.await("NEXT", "lobby-unlocked");
    journey.tap("NEXT");
    journey.await("PLAY NOW", "lobby-unlocked-last");
    journey.tap("LATER");
    journey.await("Continue as guest", "level-saved");  // guests share by saving their progress
    journey.tap("Continue as guest");
}

// Reads the message of the day.
void readMessage(Journey& journey) {
    const auto& overlays = kelo::lobby().proxy<kelo::OverlayProxy>();
    const kelo::OverlayVO last = overlays.activeOverlay();
    journey.awaitSight("message",
                       [&] { return overlays.isShowingOverlay() && overlays.activeOverlay() != last; });
    journey.tap("close");
    journey.awaitSight("lobby-quiet", [&] { return !overlays.isShowingOverlay(); });
}

// Buys a package of coins, with which the player reaches another tier.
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

// Reads what the new tier is worth.
void readBenefits(Journey& journey) {
    journey.tap("vip");
    journey.await("OVERVIEW", "vip-overview");
    journey.tap("BENEFITS");
    journey.await("help 3", "vip-benefits-plain");
    journey.tap("help 3");
    journey.await("A bigger hourly bonus.", "vip-benefits");
    journey.tap("FAQ");
    journey.await("Scroll for more", "vip-faq");
    journey.tap(kelo::phoneOrTablet("close", "vip"));
    journey.awaitSight("lobby-after-vip",
                       [] { return !kelo::lobby().proxy<kelo::OverlayProxy>().isShowingOverlay(); });
}

// A new guest signs in, leaves, and comes back the next day. The guest is still the same player with the same coins,
// and gets the prize of the day.
void comeBack(Journey& journey) {
    journey.startApp();
    journey.tap("guest");
    journey.await("play now", "welcome");
    journey.tap("welcome");
    journey.await("Welcome!", "lobby-hint");
    kelo::server::Player& player = journey.server.rules->player();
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
    journey.await("7,000", "daily-prize");
    journey.tap("COLLECT");
    readMessage(journey);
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
    reachLevel(journey);
}

// Closes all pop-ups. They come one after the other, some of them late.
void clearScreen(Journey& journey, const std::string& sight) {
    using Clock = std::chrono::steady_clock;
    auto& overlays = kelo::lobby().proxy<kelo::OverlayProxy>();
    auto last = Clock::now();
    journey.awaitSight(sight, [&] {
        if (overlays.isShowingOverlay()) {
            overlays.closeAll();
            last = Clock::now();
        }
        return Clock::now() - last > 2_s;
    });
}

// Two friends have sent coins, and the player sends some back. Then the player invites others.
void thankFriends(Journey& journey) {
    journey.await("ACCEPT", "gifts-received");
    journey.tap("ACCEPT");
    journey.await("SEND BACK", "gifts-accepted");
    journey.tap("SEND BACK");
    journey.await("2 of 61 Friends", "friend-selector");
    journey.tap("SEND CHIPS");
    journey.await("Thank you for saving your progress!", "comp-saved");
    journey.tap("COLLECT");
    kelo::lobby().send(kelo::NotesSocial::INVITE_FRIENDS, {});
    journey.await("0 of 60 Friends", "friend-selector-invite");
}

// Looks at the awards that can be won, and at the players who have won most.
void compareAwards(Journey& journey) {
    clearScreen(journey, "lobby-friends");
    journey.tap(kelo::TextureId::SB_ICON_TROPHIES);
    journey.await("Buddy", "trophies");
    journey.tap("Buddy");
    journey.await("Accept two gifts from friends.", "trophies-detail");
    journey.tap("badges");
    journey.await("CanyonFreeSpins", "badges");
    journey.tap("CanyonFreeSpins");
    journey.awaitSight("badges-detail", [] { return true; });
    journey.tap("next");
    journey.await("Heroes", "badges-next");
    journey.tap("Heroes");
    journey.await("FRIEND OF THE BEAR", "badges-next-detail");
    journey.tap("close");
    journey.awaitSight("lobby-awards",
                       [] { return !kelo::lobby().proxy<kelo::OverlayProxy>().isShowingOverlay(); });
    journey.tap(kelo::TextureId::SB_ICON_LEADERBOARD);
    journey.await("90,000", "leaderboard-friends");
    journey.tap("world");
    journey.await("3,125,274", "leaderboard-world");
    journey.tap("close");
    journey.tap(kelo::TextureId::SB_ICON_GIFTING);
    journey.await("ASK FOR CHIPS", "social-panel");
}

// ---- Two players, each with an app of their own

// Plays a machine, because gifts from friends arrive when the player comes back from one.
void visitMachine(Journey& journey, const std::string& sight) {
    kelo::lobby().proxy<kelo::OverlayProxy>().closeAll();
    kelo::lobby().send(kelo::NotesApplication::NAVIGATE_TO_PATH, "slot/canyonrush");
    journey.await("reels", sight);
    journey.tap("lobby");
}

bool isThanked(const char* friendId) {
    return !kelo::lobby().proxy<kelo::DirectGiftStatusProxy>().canSendGiftToPlayer(kelo::GiftGroup::COINS,
                                                                                   friendId);
}

// Dana allows the app to read the list of friends. One of the friends has sent chips, and Dana sends some back.
void answerFriend(Journey& journey) {
    journey.startApp();
    journey.tap("FACEBOOK");
    journey.awaitScreen(GameState::LOBBY, "friend-lobby");
    journey.await("play now", "friend-welcome");
    journey.tap("welcome");
    journey.await("Welcome!", "friend-hint");
    kelo::lobby().send(kelo::NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
    journey.tap(kelo::TextureId::SB_ICON_LEADERBOARD);
    journey.await("SHOW FRIENDS", "leaderboard-permission");
    journey.tap("SHOW FRIENDS");
    journey.await("We need your friends list to show the leaderboard.", "permission-friends");
    journey.tap("SHOW FRIENDS");
    journey.await("90,000", "leaderboard-allowed");
    journey.tap("close");
    visitMachine(journey, "friend-slot");
    journey.await("Ada", "friend-gifts-received");
    journey.tap("ACCEPT");
    journey.await("SEND BACK", "friend-gifts-accepted");
    journey.tap("SEND BACK");
    journey.await("SEND CHIPS", "friend-selector-back");
    journey.tap("SEND CHIPS");
    journey.awaitSight("friend-thanked", [] { return isThanked("1001"); });
}

// Ada sends chips to Dana, who plays at the same time, and gets some back.
void playWithFriend(Journey& journey, const std::string& files, const std::string& shots) {
    constexpr rt::Ms PATIENCE = 180_s;  // enough for all that Dana does
    journey.tap("SEND CHIPS");          // in the panel that is open
    journey.await("REMOVE ALL", "friend-selector-full");
    journey.tap("REMOVE ALL");
    journey.tap("Dana Reed");
    journey.await("1 of 61 Friends", "friend-selector-one");
    journey.tap("SEND CHIPS");
    journey.awaitSight("lobby-gift-sent", [] { return isThanked("1002"); });

    std::string port = std::to_string(journey.server.port());
    std::vector<std::string> words{"tour", "--friend", port, files + "/friend", shots};
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t dana = 0;
    if (posix_spawn(&dana, "/proc/self/exe", nullptr, nullptr, arguments.data(), environ))
        throw std::runtime_error("no second app can be started");
    std::optional<int> result;
    auto hasEnded = [&] {
        int status = 0;
        if (!result && waitpid(dana, &status, WNOHANG)) result = status;
        return result.has_value();
    };
    journey.awaitSight("lobby-friend-plays", hasEnded, PATIENCE);
    if (*result) throw std::runtime_error("the second player has given up");

    visitMachine(journey, "slot-meanwhile");
    journey.await("NO THANKS", "plus-boost-returned");  // the first return since the login
    journey.tap("NO THANKS");
    journey.await("Dana", "gifts-returned");
    const double coins = kelo::lobby().proxy<kelo::BalanceProxy>().balance();
    journey.tap("ACCEPT");
    journey.awaitSight("gifts-arrived",
                       [coins] { return kelo::lobby().proxy<kelo::BalanceProxy>().balance() > coins; });
    kelo::lobby().proxy<kelo::OverlayProxy>().closeAll();
}

// A guest with many coins saves them by signing in to the social network.
void saveProgress(
    Journey& journey, const std::function<void()>& playWithOthers = [] {}) {
    for (auto& player : journey.server.rules->state.players.all()) player->profile->Coins = 200'000'000;
    journey.startApp();
    journey.tap("guest");
    journey.awaitScreen(GameState::LOBBY, "lobby-rich");
    journey.await("SAVE YOUR PROGRESS", "save-progress");
    journey.tap("Why should I log in?");
    journey.await("Keep your chips", "save-progress-why");
    // Delays the lobby, so that the greeting can be seen.
    journey.server.rules->failNext("GetPlayerProfile", 5);
    journey.tap("FACEBOOK");
    journey.await("Welcome Ada", "login-welcome");
    journey.await("2,000,000", "lobby-saved");  // the bonus for saving is yet to be collected
    thankFriends(journey);
    compareAwards(journey);
    playWithOthers();
    kelo::lobby().send(kelo::NotesFacebook::FACEBOOK_LOGOUT, true);
    journey.await("guest", "login-last-time");
}

// A new player signs up and confirms the e-mail address, which opens the lobby. The next start leads there directly.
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

// The player logs out, has forgotten the password for the next login, and asks for a new one.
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

// The server can't be reached when the player signs in. Once it is back, the login works again.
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

void play(const Journey::Equipment& device) {
    Journey journey(device);
    const bool isPhone = device.name == "phone";
    comeBack(journey);
    journey.quitApp();
    if (isPhone) {
        loseServer(journey);
        journey.quitApp();
    }
    saveProgress(journey, [&] {
        if (isPhone) playWithFriend(journey, device.files.text(), device.shots);
    });
    journey.quitApp();
    signUp(journey);
    forgetPassword(journey);
}

int tellFailure(const std::function<void()>& play) {
    try {
        play();
        return 0;
    } catch (const std::exception& error) {
        std::cerr << "tour: " << error.what() << "\n";
        return 1;
    }
}

void playAsFriend(char** arguments) {  // plays as the friend of another journey, whose server has this port
    const auto [port, files, shots] = std::tuple(arguments[0], arguments[1], arguments[2]);
    Journey journey({"tablet", rt::DeviceProfile::TABLET, rt::Path(files), shots, std::atoi(port)});
    answerFriend(journey);
}

}  // namespace

int main(int count, char** arguments) {
    const std::string files =
        (std::filesystem::temp_directory_path() / ("tour-" + std::to_string(getpid()))).string();
    if (count == 5 && arguments[1] == std::string("--friend"))
        return tellFailure([&] { playAsFriend(arguments + 2); });
    const std::string shots = count > 1 ? arguments[1] : "";
    if (count > 2 || shots.starts_with('-')) return std::fputs(HELP, stderr), 2;
    int result = 0;
    // All devices at the same time, because players mostly wait.
    for (const auto& [name, profile] : {std::pair("phone", rt::DeviceProfile::PHONE),
                                        {"long-phone", rt::DeviceProfile::LONG_PHONE},
                                        {"tablet", rt::DeviceProfile::TABLET}}) {
        const pid_t player = fork();
        if (player == 0) return tellFailure([&] { play({name, profile, rt::Path(files), shots}); });
        if (player < 0) result = 1;
    }
    for (int status = 0; wait(&status) > 0;)
        if (status) result = 1;
    std::filesystem::remove_all(files);
    return result;
}
