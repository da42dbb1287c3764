#pragma once
#include "common/utils/Timeout.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/value/Moment.hpp"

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
class ServiceDelegate;
struct GameProgressEventResult;

struct UpdateBalanceAfterDelayVO {
    double value;  // the coins to add
    rt::Ms delay;
};

// The withheld coins of one award. Whatever will present the award to the player holds this object. When it is
// closed, or the last Ref to it is gone, the balance that the player sees grows by these coins.
class WithheldCoins final : public rt::Object {
public:
    WithheldCoins(BalanceProxy& balance, double coins, rt::Moment requested)
        : coins(coins), _balance(&balance), _requested(requested) {}
    const double coins;
    bool isAwaited() const { return _balance && coins > 0; }  // the end of this object will show something

protected:
    void onClose() override;

private:
    friend class BalanceProxy;
    BalanceProxy* _balance;       // null when the coins are shown already, or their player has left
    const rt::Moment _requested;  // when the award was; an older balance doesn't contain it
};

class BalanceProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BalanceProxy";

    double balance() const { return _shown; }    // what the player sees; never negative
    double counted() const { return _counted; }  // the server's balance, with the withheld coins
    double lastBalanceChange() const { return _shown - _previous; }  // nothing in the app calls this yet
    bool canAffordWager(double wager) const { return _shown >= wager; }

    // Every answer of the server that contains a balance is passed on here, with the moment of its request. Answers may
    // overtake each other, so the balance counts only if nothing has changed the coins since then. Otherwise, or if it is
    // NaN, the server is asked for the newest one. The award is part of the balance and withheld until the returned
    // object is closed.
    rt::Ref<WithheldCoins> takeAnswer(rt::Moment requested, double balance, double award = 0);
    // For an answer with several awards: call this for each of them, and then takeAnswer().
    rt::Ref<WithheldCoins> withhold(double award, rt::Moment requested);
    void askServer();  // for the newest balance, until there is an answer

    // A spin changes the coins twice: its wager is taken off when the reels turn, and its result counts when the game has
    // shown it. If the spin has reached a new level, the level's bonus is withheld until the command that announces the
    // level takes it with takeLevelBonus(). Call updateAfterSpin() before the level progress is updated.
    void chargeWager(rt::Moment requested, double wager);
    void updateAfterSpin(rt::Moment requested, const GameProgressEventResult& result);
    rt::Ref<WithheldCoins> takeLevelBonus() { return std::exchange(_levelBonus, nullptr); }

    // Change the balance without the server.
    void updateCoins(double balance);
    void addCoins(double amount);
    void subtractCoins(double amount);
    rt::Ref<WithheldCoins> addLater(double amount);  // shown when the returned object is closed

    // Withholds an award that the balance already contains, until the player sees it.
    rt::Ref<WithheldCoins> withholdAward(double award);
    void forgetPlayer();  // after a logout

protected:
    void onClose() override { forgetPlayer(); }

private:
    friend class WithheldCoins;
    void count(double balance);
    void release(WithheldCoins& coins);
    void forget(WithheldCoins& coins);
    void show();
    void answered(ServiceDelegate& call);

    double _counted = 0;
    double _shown = 0, _previous = 0;
    std::vector<WithheldCoins*> _withheld;
    rt::Ref<WithheldCoins> _levelBonus;

    rt::Moment _changed = 0;           // when the coins last changed, or may have changed
    rt::Moment _changedElsewhere = 0;  // the same, but not by a spin
    rt::Moment _newest = 0;            // when the request was made whose answer was taken over last
    rt::Ref<ServiceDelegate> _query;   // asks the server for the balance; null when none is under way
    const rt::Ref<GrowingPause> _repeat = rt::make<GrowingPause>(this, &BalanceProxy::askServer, 2_s, 64_s);
};

void bindBalance(rt::Core& core);

}  // namespace kelo
