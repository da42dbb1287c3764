#include "features/profile/Balance.hpp"

#include "common/contracts/Game.hpp"
#include "common/errors/JollyreelErrors.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/profile/LevelProgress.hpp"
#include "runtime/value/Number.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"

namespace kelo {

using rt::numberText;

static void logError(const Ref<Q9Error>& error, const std::string& details) {
    logger<BalanceProxy>().error(error->addRawInfo(details)->toString());
}

void BalanceProxy::show(double balance) {
    auto& log = logger<BalanceProxy>();
    log.info("Updating balance to: " + numberText(balance));
    if (std::isnan(balance))
        return logError(JollyreelErrors::ASSIGN_NAN_TO_BALLANCE,
                        "balance will remain at: " + numberText(_balance));
    if (balance < 0) {
        logError(JollyreelErrors::ASSIGN_NEGATIVE_TO_BALLANCE,
                 "new balance is " + numberText(balance) + ",therefore balance will be set to 0 instead");
        balance = 0;
    }
    _previous = std::exchange(_balance, balance);
    if (_balance == _previous) return;
    log.info("Updating currentBalance, previousBalance: " + numberText(_previous) +
             ", newBalance: " + numberText(_balance) + ", difference: " + numberText(lastBalanceChange()));
    send(NotesBalance::BALANCE_UPDATED, _balance);
}

void BalanceProxy::updateCoins(double balance) {
    if (!std::isnan(balance)) _levelBonus = 0;
    show(balance);
}

void BalanceProxy::updateAfterSpin(const GameProgressEventResult& result) {
    const auto& details = result.LevelUpDetails;
    const auto& progress = core().proxy<LevelProgressProxy>().levelProgress();
    if (details && progress && details->NewLevel > progress->currentLevel) _levelBonus = details->BonusCoins;
    show(result.NewCoins - _levelBonus);
}

void BalanceProxy::releaseLevelBonus() {
    addCoins(std::exchange(_levelBonus, 0));
}

static void checkAmount(double amount, const char* operation) {
    if (!(amount < 0)) return;
    std::string text = std::string("Refusing to ") + operation + " a negative value (" + numberText(amount) +
                       ") from the Balance";
    logError(JollyreelErrors::OPERATE_NAGATIVE_TO_BALLANCE, text);
    rt::fail(0, text);
}

void BalanceProxy::addCoins(double amount) {
    checkAmount(amount, "add");
    show(_balance + amount);
}

void BalanceProxy::subtractCoins(double amount) {
    checkAmount(amount, "subtract");
    show(_balance - amount);
}

// ---- Commands

namespace {

double checkNumber(double body, const char* message) {
    if (std::isnan(body)) rt::fail(0, message);
    return body;
}

class UpdateBalanceCommand : public rt::Simple<double> {
    void run(double balance) override {
        core().proxy<BalanceProxy>().updateCoins(
            checkNumber(balance, "No balance supplied in Notificaiton Body"));
    }
};

constexpr const char* NO_COINS = "No coins supplied in Notificaiton Body";

class AddToBalanceCommand : public rt::Simple<double> {
    void run(double coins) override { core().proxy<BalanceProxy>().addCoins(checkNumber(coins, NO_COINS)); }
};

class SubtractFromBalanceCommand : public rt::Simple<double> {
    void run(double coins) override {
        core().proxy<BalanceProxy>().subtractCoins(checkNumber(coins, NO_COINS));
    }
};

// Once promised, an award comes, whatever happens meanwhile.
class AwardBalanceAfterAnimationCommand : public rt::Simple<UpdateBalanceAfterDelayVO> {
    void run(UpdateBalanceAfterDelayVO award) override {
        auto& balance = core().proxy<BalanceProxy>();
        rt::loop().after(&balance, rt::Ms{award.delay * 1000},
                         [&balance, award] { balance.addCoins(award.value); });
    }
};

class FetchBalanceCommand : public rt::Simple<> {
    void run() override { send(NotesBalance::BALANCE_FETCHED, core().proxy<BalanceProxy>().balance()); }
};

// A call that fails leaves the balance as it is.
class GetBalanceFromServerCommand : public rt::Simple<> {
    void run() override {
        auto call = core().service<ServiceDelegateFactory>()->gameEvent().getPlayerCoins();
        auto& balance = core().proxy<BalanceProxy>();
        call->sigComplete.once(&balance, [&balance](ServiceDelegate& call) {
            if (auto result = call.result().as<GetPlayerCoinsResult>(); result && call.success())
                balance.updateCoins(result->Coins);
        });
        core().proxy<AMFServiceProxy>().invoke(call);
    }
};

}  // namespace

void bindBalance(rt::Core& core) {
    core.bind<UpdateBalanceCommand>(NotesBalance::UPDATE_BALANCE);
    core.bind<AddToBalanceCommand>(NotesBalance::ADD_TO_BALANCE);
    core.bind<SubtractFromBalanceCommand>(NotesBalance::SUBTRACT_FROM_BALANCE);
    core.bind<AwardBalanceAfterAnimationCommand>(NotesBalance::AWARD_PLAYER_BALANCE_AFTER_DELAY);
    core.bind<FetchBalanceCommand>(NotesBalance::FETCH_BALANCE);
    core.bind<GetBalanceFromServerCommand>(NotesBalance::GET_BALANCE_FROM_SERVER);
}

}  // namespace kelo
