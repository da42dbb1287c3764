#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/value/Moment.hpp"

namespace kelo {

class BalanceProxy;
class ServiceDelegate;
struct GameProgressEventResult;

struct UpdateBalanceAfterDelayVO {
    double value;  // to add
    rt::Ms delay;
};

// Coins that the server's balance holds already, but that the player has yet to see. Whoever will show them, a pop-up or
// a flight, keeps this object from the moment the award is announced. When it ends, in whatever way, the bar counts them.
class WithheldCoins final : public rt::Object {
public:
    WithheldCoins(BalanceProxy& balance, double coins) : coins(coins), _balance(&balance) {}
    const double coins;
    bool isAwaited() const { return _balance && coins > 0; }  // their end will add something

protected:
    void onClose() override;

private:
    friend class BalanceProxy;
    BalanceProxy* _balance;  // none once the player has left
};

// The player's coins, in hundredths of a coin. The server's balance is the truth; the bar shows that balance less what is
// withheld, and never less than 0. Every change of what is shown is announced.
class BalanceProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BalanceProxy";

    double balance() const { return _shown; }
    double counted() const { return _counted; }  // as the server has it, with what is withheld
    double lastBalanceChange() const { return _shown - _previous; }
    bool canAffordWager(double wager) const { return _shown >= wager; }

    // Every answer that bears a balance comes in here. Answers may overtake each other, so its balance counts only if
    // nothing has changed the coins since the question was asked. Otherwise the server is asked for its newest balance.
    // The award that came with the answer stays withheld until the caller shows it.
    rt::Ref<WithheldCoins> takeAnswer(rt::Moment asked, double balance, double award = 0);
    bool hasChangedSince(rt::Moment asked) const { return _changed > asked; }
    bool knows(rt::Moment asked) const {
        return _newest > asked;
    }  // the balance is from a later question's answer
    void askServer();

    // The bonus of a level that the spin has reached is withheld until takeLevelBonus(), by whoever tells the player of
    // the level. Call this before the level progress is updated.
    void updateAfterSpin(const GameProgressEventResult& result);
    rt::Ref<WithheldCoins> takeLevelBonus() { return std::exchange(_levelBonus, nullptr); }

    void updateCoins(double balance);
    void addCoins(double amount);
    void subtractCoins(double amount);
    rt::Ref<WithheldCoins> addLater(double amount);  // shown when the returned object ends
    rt::Ref<WithheldCoins> takeBack(double award);   // hides what the balance holds already
    void forgetPlayer();

protected:
    void onClose() override { forgetPlayer(); }

private:
    friend class WithheldCoins;
    rt::Ref<WithheldCoins> withhold(double coins);
    void release(WithheldCoins& coins);
    void forget(WithheldCoins& coins);
    void show();
    void answered(ServiceDelegate& call);

    double _counted = 0;
    double _shown = 0, _previous = 0;
    std::vector<WithheldCoins*> _withheld;
    rt::Ref<WithheldCoins> _levelBonus;

    rt::Moment _changed = 0;  // when the coins changed, or may have
    rt::Moment _newest = 0;   // when the question was asked whose answer was counted last
    rt::Ref<ServiceDelegate> _question;
    rt::Id _repeat = 0;
    rt::Ms _pause{};  // before the question is repeated
};

void bindBalance(rt::Core& core);

}  // namespace kelo
