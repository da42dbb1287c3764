#include "model/player/Balance.hpp"

#include "common/contracts/Game.hpp"
#include "common/errors/JollyreelErrors.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "model/player/LevelProgress.hpp"
#include "runtime/value/Number.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"

namespace kelo {

using rt::numberText;

static void logError(JollyreelErrors::Entry& error, const std::string& details) {
    logger<BalanceProxy>().error(error.raise(details)->toString());
}

void WithheldCoins::onClose() {
    if (_balance) _balance->release(*this);
}

// ---- BalanceProxy

void BalanceProxy::updateCoins(double balance) {
    _changedElsewhere = rt::nextMoment();
    count(balance);
}

void BalanceProxy::count(double balance) {
    if (std::isnan(balance))
        return logError(JollyreelErrors::ASSIGN_NAN_TO_BALLANCE,
                        "balance will remain at: " + numberText(_shown));
    if (balance < 0)
        logError(JollyreelErrors::ASSIGN_NEGATIVE_TO_BALLANCE,
                 "new balance is " + numberText(balance) + ",therefore balance will be set to 0 instead");
    _changed = rt::nextMoment();
    _counted = std::max(0., balance);
    show();
}

void BalanceProxy::show() {
    double withheld = 0;
    for (const WithheldCoins* coins : _withheld)
        if (coins->_requested <= _newest) withheld += coins->coins;
    _previous = std::exchange(_shown, std::max(0., _counted - withheld));
    if (_shown == _previous) return;
    send(NotesBalance::BALANCE_UPDATED, _shown);
}

// ---- What is withheld

Ref<WithheldCoins> BalanceProxy::withhold(double coins, rt::Moment requested) {
    auto withheld = rt::make<WithheldCoins>(*this, coins, requested);
    _withheld.push_back(withheld.get());
    if (_newest > requested) forget(*withheld);  // the bar shows the award already
    return withheld;
}

void BalanceProxy::release(WithheldCoins& coins) {
    std::erase(_withheld, &coins);
    show();
}

void BalanceProxy::forget(WithheldCoins& coins) {
    std::erase(_withheld, &coins);
    coins._balance = nullptr;
}

void BalanceProxy::forgetPlayer() {
    while (!_withheld.empty()) forget(*_withheld.back());
    _levelBonus = nullptr;
    if (const auto query = std::exchange(_query, nullptr)) query->close();
    _repeat->stop();
}

// ---- What the server says

Ref<WithheldCoins> BalanceProxy::takeAnswer(rt::Moment requested, double balance, double award) {
    auto withheld = withhold(award, requested);
    if (_changed > requested || std::isnan(balance)) {
        askServer();
    } else {
        _newest = requested;
        updateCoins(balance);
    }
    return withheld;
}

// There is only one call at a time. Callers know of a change that the answer to the present call may not contain yet, so
// this answer then leads to the next call.
void BalanceProxy::askServer() {
    _changed = _changedElsewhere = rt::nextMoment();
    if (_query) return;
    _query = core().service<ServiceDelegateFactory>()->gameEvent().getPlayerCoins();
    _query->sigComplete.once(this, &BalanceProxy::answered);
    core().proxy<AMFServiceProxy>().invoke(_query, "", false);
}

void BalanceProxy::answered(ServiceDelegate& call) {
    _query = nullptr;
    if (const auto result = call.answer<GetPlayerCoinsResult>(); result && !std::isnan(result->Coins)) {
        _repeat->stop();
        takeAnswer(call.requested, result->Coins);
    } else if (call.outcome() != ServiceDelegate::Outcome::abandoned)
        _repeat->reset();
}

// ---- Spins

// If the balance comes from the answer to a later request, it contains the spin already.
void BalanceProxy::chargeWager(rt::Moment requested, double wager) {
    if (wager > 0 && _newest < requested) count(_counted - wager);
}

void BalanceProxy::updateAfterSpin(rt::Moment requested, const GameProgressEventResult& result) {
    if (_newest < requested) {
        _newest = requested;
        const auto& details = result.LevelUpDetails;
        const auto& progress = core().proxy<LevelProgressProxy>().levelProgress();
        if (details && progress && details->NewLevel > progress->currentLevel) {
            if (_levelBonus) forget(*_levelBonus);  // nobody has told the player of that level
            _levelBonus = withhold(details->BonusCoins, requested);
        }
        count(result.NewCoins);
    }
    // Only the server knows whether the result includes what the player has bought or collected since the request.
    if (_changedElsewhere > requested || _counted != result.NewCoins) askServer();
}

// ---- Amounts

static void checkAmount(double amount, const char* operation) {
    if (!(amount < 0)) return;
    std::string text = std::string("Refusing to ") + operation + " a negative value (" + numberText(amount) +
                       ") from the Balance";
    logError(JollyreelErrors::OPERATE_NAGATIVE_TO_BALLANCE, text);
    rt::fail(0, text);
}

void BalanceProxy::addCoins(double amount) {
    checkAmount(amount, "add");
    updateCoins(_counted + amount);
}

Ref<WithheldCoins> BalanceProxy::addLater(double amount) {
    checkAmount(amount, "add");
    auto withheld = withhold(amount, _newest);
    updateCoins(_counted + amount);
    return withheld;
}

Ref<WithheldCoins> BalanceProxy::withholdAward(double award) {
    auto withheld = withhold(award, _newest);
    show();
    return withheld;
}

void BalanceProxy::subtractCoins(double amount) {
    checkAmount(amount, "subtract");
    updateCoins(_counted - amount);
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

class AwardBalanceAfterAnimationCommand : public rt::Simple<UpdateBalanceAfterDelayVO> {
    void run(UpdateBalanceAfterDelayVO award) override {
        auto& balance = core().proxy<BalanceProxy>();
        rt::loop().after(&balance, award.delay, [coins = balance.addLater(award.value)] { coins->close(); });
    }
};

class FetchBalanceCommand : public rt::Simple<> {
    void run() override { send(NotesBalance::BALANCE_FETCHED, core().proxy<BalanceProxy>().balance()); }
};

class GetBalanceFromServerCommand : public rt::Simple<> {
    void run() override { core().proxy<BalanceProxy>().askServer(); }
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
