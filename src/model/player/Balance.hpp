#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

class BalanceProxy;
struct GameProgressEventResult;

struct UpdateBalanceAfterDelayVO {
    double value;  // to add
    rt::Ms delay;
};

// Coins that the server counts already and the player has yet to see. Whoever will show them, a pop-up or a flight,
// keeps this from the moment it is announced. Its end, in whatever way, shows them.
class WithheldCoins final : public rt::Object {
public:
    WithheldCoins(BalanceProxy& balance, double coins) : coins(coins), _balance(&balance) {}
    const double coins;
    bool isAwaited() const { return _balance && coins > 0; }  // their end will add something

protected:
    void onClose() override;

private:
    friend class BalanceProxy;
    BalanceProxy* _balance;  // none once a newer figure of the server has shown them
};

// The player's coins, in hundredths. The server's figure is the truth; what is shown is that figure less what is
// withheld. It never goes below nothing, and every change is announced.
class BalanceProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BalanceProxy";

    double balance() const { return _shown; }
    double counted() const { return _counted; }  // by the server, what is withheld included
    double lastBalanceChange() const { return _shown - _previous; }
    bool canAffordWager(double wager) const { return _shown >= wager; }

    // The server's balance holds all there is, so nothing is withheld any more, but for an award that came with it.
    void updateCoins(double balance);
    rt::Ref<WithheldCoins> updateCoins(double balance, double award);

    // A spin's balance leaves the player what waits to be told. So does the bonus of a level that the spin has reached:
    // who tells of the level takes it. Call this before the level progress follows.
    void updateAfterSpin(const GameProgressEventResult& result);
    rt::Ref<WithheldCoins> takeLevelBonus() { return std::exchange(_levelBonus, nullptr); }

    void addCoins(double amount);  // the server's figure isn't asked for, but these change it
    void subtractCoins(double amount);
    rt::Ref<WithheldCoins> addLater(double amount);  // when its end comes
    rt::Ref<WithheldCoins> takeBack(double award);   // which the figure holds already
    void forgetWithheld();                           // the player leaves

protected:
    void onClose() override { forgetWithheld(); }

private:
    friend class WithheldCoins;
    rt::Ref<WithheldCoins> withhold(double coins);
    void release(WithheldCoins& coins);
    void forget(WithheldCoins& coins);
    void count(double balance);
    void show();

    double _counted = 0;  // by the server
    double _shown = 0, _previous = 0;
    std::vector<WithheldCoins*> _withheld;
    rt::Ref<WithheldCoins> _levelBonus;
};

void bindBalance(rt::Core& core);

}  // namespace kelo
