#pragma once
#include <algorithm>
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
inline constexpr std::array MACHINES{
    Machine{"canyonrush", "Canyon Rush", "isnew grid2x2", 1, "1024 WAYS"},
    Machine{"honeyhollow", "Honey Hollow", "featured grid1x2", 1},
    Machine{"frostfox", "Frost Fox", "", 1},
    Machine{"starowl", "Star Owl", "", 1},
    Machine{"pearlreef", "Pearl Reef", "p2ponly", 1},
    Machine{"cometcandy", "Comet Candy", "doublexp", 2},
    Machine{"penguinexpress", "Penguin Express", "highlimit grid1x2", 1},
    Machine{"toucantango", "Toucan Tango", "", 1},
    Machine{"frogroyal", "Frog Royal", "", 7},
    Machine{"crowncourt", "Crown Court", "grid2x2 doublexp", 5},
    Machine{"midnightvault", "Midnight Vault", "haunted grid1x2", 3},
    Machine{"pocketsevens", "Pocket Sevens", "", 1},
    Machine{"dragonbakery", "Dragon Bakery", "purchasable", 8},
    Machine{"moonharbour", "Moon Harbour", "featured grid1x2", COMING_SOON},
    Machine{"teapotfortune", "Teapot Fortune", "", 9},
    Machine{"moneymeadow", "Money Meadow", "", 6},
    Machine{"champions", "Cup of Champions", "highlimit grid1x2", 11},
    Machine{"giftgarden", "Gift Garden", "", COMING_SOON},
};
// A game that is a web page. The desktop app can download and serve it, but has no web view to show it.
inline constexpr Machine WEB_MACHINE{"paperparade", "Paper Parade", "tessel", 1};
const Machine* machineOf(std::string_view id);
bool hasPackage(const Machine& machine, const rt::Path& files);  // in `files`, the folder of the static host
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
    double goal, coins = 0;  // badges bring no coins, since their toast shows no sum
};
// For a machine that plays the classic game.
constexpr std::array<Award, 4> badgesOf(std::string_view machine) {
    return {{{"Heroes", machine, Count::heroes, 3},
             {"Charms", machine, Count::charms, 3},
             {"Wilds", machine, Count::twinWilds, 3},
             {"BigWins", machine, Count::bigWins, 3}}};
}
template <std::size_t... SIZES>
constexpr auto joined(const std::array<Award, SIZES>&... parts) {
    std::array<Award, (SIZES + ...)> all{};
    auto end = all.begin();
    ((end = std::ranges::copy(parts, end).out), ...);
    return all;
}
// Players' counts are stored in this order, so a new award may only be added at the end.
inline constexpr auto AWARDS = joined(
    std::array{
        Award{"CanyonFreeSpins", "canyonrush", Count::freeSpinRounds, 3},
        Award{"CanyonBigWins", "canyonrush", Count::bigWins, 3},
        Award{"MoneyBags", "", Count::won, 5'000'000, 100'000},
        Award{"FirstStep", "", Count::spins, 1, 100'000},
        Award{"Gifter", "", Count::giftsSent, 1, 100'000},
        Award{"Buddy", "", Count::giftsClaimed, 2, 100'000},
        Award{"CrowdPleaser", "", Count::giftsSent, 10, 150'000},
        Award{"Socialite", "", Count::giftsClaimed, 20, 200'000},
        Award{"Networker", "", Count::giftsSent, 50, 400'000},
        Award{"MasterClass", "", Count::staked, 10'000'000, 100'000},
        Award{"CleanUpJob", "", Count::wonFree, 1'000'000, 150'000},
        Award{"GoTheDistance", "", Count::won, 100'000'000, 1'000'000},
        Award{"TheBanker", "", Count::bonuses, 10'000'000, 150'000},
        Award{"MidasTouch", "", Count::bestWin, 2'000'000, 200'000},
        Award{"ReelFever", "", Count::spins, 1000, 200'000},
        Award{"ChartTopper", "", Count::timesOnTop, 1, 500'000},
        Award{"CanyonBulls", "canyonrush", Count::bulls, 3},
        Award{"CanyonEagles", "canyonrush", Count::eagles, 3},
        Award{"CanyonWagons", "canyonrush", Count::wagons, 3},
        Award{"CanyonCactuses", "canyonrush", Count::cactuses, 3},
        Award{"CanyonSuns", "canyonrush", Count::moreFreeSpins, 3},
        Award{"CanyonHorseshoes", "canyonrush", Count::twinWilds, 3},
        Award{"CanyonMultiplied", "canyonrush", Count::multiplied, 1},
        Award{"CanyonManyWins", "canyonrush", Count::manyWins, 1},
        Award{"CanyonStreaks", "canyonrush", Count::streaks, 3},
        Award{"CanyonHugeWins", "canyonrush", Count::hugeWins, 3},
        Award{"CanyonGiantWin", "canyonrush", Count::giantWins, 1},
        Award{"CanyonRichRounds", "canyonrush", Count::richRounds, 3},
        Award{"CanyonLongRound", "canyonrush", Count::longRounds, 1},
        Award{"CanyonHighStakes", "canyonrush", Count::highStakes, 1},
    },
    badgesOf("honeyhollow"), badgesOf("frostfox"), badgesOf("starowl"), badgesOf("pearlreef"),
    badgesOf("cometcandy"), badgesOf("penguinexpress"), badgesOf("toucantango"), badgesOf("frogroyal"),
    badgesOf("crowncourt"), badgesOf("midnightvault"), badgesOf("pocketsevens"), badgesOf("dragonbakery"),
    badgesOf("teapotfortune"), badgesOf("moneymeadow"), badgesOf("champions"));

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
Value messagesOfTheDay(const std::string& host, int today);
Value messageOfTheStore(const std::string& host, int today);  // sent along with the offers
Value appStatus(bool online, std::string_view offlineMessage, std::string_view minimumVersion);

}  // namespace kelo::server
