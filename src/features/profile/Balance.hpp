#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

struct GameProgressEventResult;

struct UpdateBalanceAfterDelayVO {
    double value;  // to add
    double delay;  // seconds
};

// The player's coins, in hundredths, as they are shown. They never go below nothing, and every change is announced.
//
// The server adds the bonus for a new level together with the spin that reached it. The player sees it come when told
// of the level, so until then it is withheld, here and nowhere else. Any other balance of the server holds all there
// is, and nothing comes later.
class BalanceProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BalanceProxy";

    double balance() const { return _balance; }
    double lastBalanceChange() const { return _balance - _previous; }
    bool canAffordWager(double wager) const { return _balance >= wager; }

    void updateCoins(double balance);
    void updateAfterSpin(const GameProgressEventResult& result);  // before the level progress follows it
    void releaseLevelBonus();  // the player has been told, or wants no word of it
    void addCoins(double amount);
    void subtractCoins(double amount);

private:
    void show(double balance);

    double _balance = 0, _previous = 0, _levelBonus = 0;
};

void bindBalance(rt::Core& core);

}  // namespace kelo
