#pragma once
#include <array>
#include <string_view>

#include "common/contracts/GameData.hpp"

// What this operator offers: levels, achievements, tiers, prices, slots, friends. One place, so that offers, price list,
// receipts and purchases cannot disagree. Coins are hundredths of those that players see, except where said.

namespace kelo::server {

inline constexpr unsigned GAME_VERSION = 1;  // raised by hand when the game specification changes
inline constexpr double NEW_PLAYER_COINS = 1'000'000;
inline constexpr int BONUS_MINUTES = 60;  // between two timed bonuses

struct Tier {
    std::string_view name;
    int points;
    double multiplier;  // of purchases, timed and daily bonuses
    std::string_view text, plusText;
};
inline constexpr std::array TIERS{
    Tier{"BRONZE", 0, 1, "0%", "50%"},
    Tier{"SILVER", 100, 1.1, "10%", "60%"},
    Tier{"GOLD", 500, 1.25, "25%", "75%"},
};
constexpr const Tier& tierAt(int points) {
    const Tier* reached = &TIERS[0];
    for (const Tier& tier : TIERS)
        if (tier.points <= points) reached = &tier;
    return *reached;
}
inline constexpr double PLUS_EXTRA = 0.5;  // added to the multiplier while plus mode runs

struct Package {
    std::string_view sku, name;
    double price;      // in dollars
    int coins, bonus;  // whole coins, the bonus among them
    int points;
    bool withPlus;
};
inline constexpr std::array PACKAGES{
    Package{"coins_small", "Handful", 1.99, 20000, 0, 20, false},
    Package{"coins_medium", "Bagful", 4.99, 60000, 10000, 60, false},
    Package{"coins_large", "Chestful", 14.99, 200000, 50000, 200, true},
};

struct Friend {  // of the simulated social network
    std::string_view id, firstName, lastName, gender;
    bool canSignIn;
    unsigned level;  // of those who only exist as data
    double won;
};
inline constexpr std::array FRIENDS{
    Friend{"1001", "Ada", "Lind", "female", true, 1, 0},
    Friend{"1002", "Dana", "Reed", "female", true, 1, 0},
    Friend{"2001", "Ben", "Ortega", "male", false, 6, 7'500'000},
    Friend{"2002", "Eve", "Holm", "female", false, 3, 1'200'000},
};
inline constexpr double GIFT_COINS = 10000, OPEN_GIFT_COINS = 50000;

// Levels
double requiredXp(unsigned level);
double levelBonus(unsigned level);
double allocationCoins(unsigned level);
unsigned levelAt(double xp);

Ref<GameSpecificationVO> gameSpecification();
Value lobbyMetadata(const std::string& host);
Value messagesOfTheDay(const std::string& host);
Value appStatus(bool online, std::string_view offlineMessage, std::string_view minimumVersion);

}  // namespace kelo::server
