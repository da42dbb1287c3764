#pragma once
#include "model/player/Balance.hpp"
#include "runtime/core/Core.hpp"

namespace kelo {

// What a daily spin has won, and for what; hundredths of a coin.
struct DailySpinPrizeDetails {
    struct Part {
        std::string reason;
        double coins;
    };
    double totalAmount = 0;
    std::vector<Part> parts;
    double multiplier = 1;  // of their sum,
    std::string tier;       // by the player's tier
};

// On its way to the player, who sees the coins when its pop-up has gone.
struct DailySpinPrize {
    DailySpinPrizeDetails details;
    rt::Ref<WithheldCoins> coins;
    rt::Ref<rt::Object> hold;  // of what greets the player next
};

// Once a day a spin is made for the player, who sees what it has won. There is none on the first day, and
// over a game it waits until the player is back in the lobby.
class ClaimDailySpinIfAvailableCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo
