#pragma once
#include "model/player/Balance.hpp"
#include "runtime/core/Core.hpp"

namespace kelo {

// What a daily spin has won, and the reasons. Amounts are in hundredths of a coin.
struct DailySpinPrizeDetails {
    struct Part {
        std::string reason;
        double coins;
    };
    double totalAmount = 0;
    std::vector<Part> parts;
    double multiplier = 1;  // total amount in relation to the sum of the parts; it depends on the tier
    std::string tier;       // name of the player's VIP tier
};

// A prize that the player has still to see. The balance shows its coins when the pop-up closes.
struct DailySpinPrize {
    DailySpinPrizeDetails details;
    rt::Ref<WithheldCoins> coins;
    rt::Ref<rt::Object> hold;  // the next startup item waits while this is kept
};

// Makes the daily spin for the player and shows what it has won. New players have none on their first day. While a
// game is open, the spin waits until the player is back in the lobby.
class ClaimDailySpinIfAvailableCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo
