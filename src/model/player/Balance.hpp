#pragma once
#include "runtime/core/Core.hpp"

// The player's coins, in hundredths of a coin.
//
// BalanceProxy keeps them. It announces each change with NotesBalance::BALANCE_UPDATED, and BalanceView
// (features/profile/BalanceView.hpp) shows the new balance. Only the server decides how many coins the player has:
// the features that get a balance with an answer (spins, bonuses, gifts, purchases) pass it on to BalanceProxy.
//
// The player sees an award in a pop-up or as flying coins. Until then its coins are withheld: the server's balance
// already contains them, but the balance that the player sees doesn't.

namespace kelo {

class BalanceProxy;
struct GameProgressEventResult;

struct UpdateBalanceAfterDelayVO {
    double value;  // the coins to add
    rt::Ms delay;
};

// The withheld coins of one award. Whatever will present the award to the player holds this object. When it is
// closed, or the last Ref to it is gone, the balance that the player sees grows by these coins.
class WithheldCoins final : public rt::Object {
public:
    WithheldCoins(BalanceProxy& balance, double coins) : coins(coins), _balance(&balance) {}
    const double coins;
    bool isAwaited() const { return _balance && coins > 0; }  // closing it will add coins

protected:
    void onClose() override;

private:
    friend class BalanceProxy;
    BalanceProxy* _balance;  // null when a newer balance has already shown these coins
};

class BalanceProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BalanceProxy";

    double balance() const { return _shown; }    // what the player sees; never negative
    double counted() const { return _counted; }  // the server's balance, with the withheld coins
    double lastBalanceChange() const { return _shown - _previous; }
    bool canAffordWager(double wager) const { return _shown >= wager; }

    // Take over a new balance from the server. All of it is shown at once, including coins that were withheld. Only
    // the given award, which is part of the new balance, is withheld until the returned object is closed.
    void updateCoins(double balance);
    rt::Ref<WithheldCoins> updateCoins(double balance, double award);

    // Takes over the balance after a spin. Withheld coins stay withheld. If the spin has reached a new level, the
    // level's bonus is withheld, too, until the command that announces the level takes it with takeLevelBonus().
    // Call this before the level progress is updated.
    void updateAfterSpin(const GameProgressEventResult& result);
    rt::Ref<WithheldCoins> takeLevelBonus() { return std::exchange(_levelBonus, nullptr); }

    // Change the balance before the server sends the new one.
    void addCoins(double amount);
    void subtractCoins(double amount);
    rt::Ref<WithheldCoins> addLater(double amount);  // shown when the returned object is closed

    // Withholds an award that the balance already contains, until the player sees it.
    rt::Ref<WithheldCoins> takeBack(double award);
    void forgetWithheld();  // after a logout

protected:
    void onClose() override { forgetWithheld(); }

private:
    friend class WithheldCoins;
    rt::Ref<WithheldCoins> withhold(double coins);
    void release(WithheldCoins& coins);
    void forget(WithheldCoins& coins);
    void count(double balance);
    void show();

    double _counted = 0;  // the server's balance
    double _shown = 0, _previous = 0;
    std::vector<WithheldCoins*> _withheld;
    rt::Ref<WithheldCoins> _levelBonus;
};

void bindBalance(rt::Core& core);

}  // namespace kelo
