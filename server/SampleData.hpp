#pragma once
#include <array>
#include <string_view>
#include <vector>

#include "common/contracts/GameData.hpp"
#include "runtime/file/Path.hpp"

// What this operator offers: levels, achievements, tiers, prices, slots, friends. All of it is defined in one place,
// so that offers, price list, receipts and purchases can't contradict each other. Amounts are in hundredths of a coin
// unless a comment says otherwise.

namespace kelo::server {

inline constexpr unsigned GAME_VERSION = 5;  // raised by hand when the game specification changes
inline constexpr double NEW_PLAYER_COINS = 1'000'000;
inline constexpr rt::Ms BONUS_INTERVAL = 3600_s;  // between two timed bonuses

struct Tier {
    std::string_view name;
    int points;         // the VIP points that are needed for it
    double multiplier;  // of purchases, timed and daily bonuses
};
inline constexpr std::array TIERS{
    Tier{"BRONZE", 0, 1},          Tier{"SILVER", 20, 1.1},     Tier{"GOLD", 500, 1.25},
    Tier{"PLATINUM", 1500, 1.4},   Tier{"SAPPHIRE", 4000, 1.5}, Tier{"EMERALD", 10'000, 1.6},
    Tier{"DIAMOND", 25'000, 1.75}, Tier{"ELITE", 60'000, 2},    Tier{"ROYAL", 150'000, 2.5},
};
constexpr const Tier& tierAt(int points) {
    const Tier* reached = &TIERS[0];
    for (const Tier& tier : TIERS)
        if (tier.points <= points) reached = &tier;
    return *reached;
}
inline constexpr double PLUS_EXTRA = 0.5;  // added to the multiplier while plus mode runs

// The machines in the order of the lobby, where a tall or wide tile begins a new column. A machine that can be opened
// has packages on the static host. Its tile has a ribbon if it is new, featured, premium, for high stakes or seasonal.
struct Machine {
    std::string_view id, name, flags;  // flags as the app knows them, separated by spaces
    unsigned level;                    // the level from which it is open, or COMING_SOON
    std::string_view footer = "";

    bool has(std::string_view flag) const;
};
inline constexpr unsigned COMING_SOON = 0;
extern const std::vector<Machine> MACHINES;
const Machine* machineOf(std::string_view id);
std::string signatureOf(const Machine& machine);

struct Package {
    std::string_view sku, name;
    double price;      // in dollars
    int coins, bonus;  // whole coins; `coins` includes `bonus`
    int points;
    bool withPlus = false;
    double priceBefore = price;
};
inline constexpr std::array PACKAGES{
    Package{"coins_small", "Handful", 1.99, 60000, 0, 20},
    Package{"coins_medium", "Bagful", 4.99, 175'000, 0, 50},
    Package{"coins_large", "Chestful", 9.99, 500'000, 100'000, 100},
    Package{"coins_huge", "Cartful", 19.99, 1'500'000, 500'000, 200, false, 29.99},
    Package{"coins_giant", "Vaultful", 49.99, 3'750'000, 1'250'000, 500, true},
};
// No longer offered. Somebody may have paid for one of them and not got it yet, so a row is moved here instead of being
// deleted or made worth less.
inline constexpr std::array WITHDRAWN_PACKAGES{
    Package{"coins_tiny", "Pocketful", 0.99, 25000, 0, 10},
};
std::string skuBefore(const Package& package);  // the SKU that has the package's former price
inline constexpr int BEST_VALUE = 3;            // index of the package
// Opens any one machine that has the flag "purchasable".
inline constexpr Package SLOT_KEY{"unlock_slot", "Open a machine", 2.99, 1, 0, 30};

struct Friend {  // of the simulated social network
    std::string id, firstName, lastName, gender;
    bool canSignIn = false;
    double won = 0;  // coins won, for friends who exist only as data
};
const std::vector<Friend>& friends();    // friends who play
const std::vector<Friend>& strangers();  // friends who can be invited
const std::vector<Friend>& champions();  // other players, for the world's leaderboard
// How many of the friends who exist only as data send a gift at the start.
constexpr std::size_t SENDERS = 2;

inline constexpr double GIFT_COINS = 200'000, OPEN_GIFT_COINS = 500'000, MERGE_COINS = 500'000;

// What is counted for awards; amounts of coins in hundredths.
enum class Count {
    freeSpinRounds,
    bigWins,
    spins,
    staked,
    won,
    wonFree,  // in free spins
    bestWin,
    bonuses,  // of coins
    giftsSent,
    giftsClaimed,
    timesOnTop,  // of the leaderboard
    // Feats on a machine. Each is rare, once in dozens of spins or more, because the app announces every count that
    // grows.
    bulls,  // this and the next three: the picture on four neighbouring reels
    eagles,
    wagons,
    cactuses,
    moreFreeSpins,  // during free spins
    longRounds,
    richRounds,
    twinWilds,
    multiplied,
    manyWins,  // in one spin
    streaks,   // of wins
    hugeWins,
    giantWins,
    highStakes,  // big wins at the highest stake
    heroes,      // wins with the machine's animal or thing
    charms,
};
// Trophies are counted from this level on, since the app doesn't announce them before.
inline constexpr unsigned TROPHY_LEVEL = 3;

struct Award {  // a badge of a machine, or a trophy
    std::string_view id, machine;
    Count count;
    int goal;
    double coins = 0;       // badges bring none, since their toast shows no sum
    int goalBefore = goal;  // the highest that it has had
};
extern const std::vector<Award> AWARDS;

// Levels
double requiredXp(unsigned level);
double levelBonus(unsigned level);
double allocationCoins(unsigned level);
unsigned levelAt(double xp);

Ref<GameSpecificationVO> gameSpecification();
// The machines' versions are read from the names of their packages in `files`, the folder of the static host. If
// `isDebug`, all machines are open.
Value lobbyMetadata(const std::string& host, const rt::Path& files, bool isDebug, bool withWelcome,
                    bool withDoubleBonus);
Value messagesOfTheDay(const std::string& host, const rt::Path& files, int today);
// Sent along with the offers.
Value messageOfTheStore(const std::string& host, const rt::Path& files, int today);
Value appStatus(bool online, std::string_view offlineMessage, std::string_view minimumVersion);

}  // namespace kelo::server
