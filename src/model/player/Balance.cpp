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

void BalanceProxy::count(double balance) {
    if (std::isnan(balance))
        return logError(JollyreelErrors::ASSIGN_NAN_TO_BALLANCE,
                        "balance will remain at: " + numberText(_shown));
    if (balance < 0)
        logError(JollyreelErrors::ASSIGN_NEGATIVE_TO_BALLANCE,
                 "new balance is " + numberText(balance) + ",therefore balance will be set to 0 instead");
    _counted = std::max(0., balance);
    show();
}

void BalanceProxy::show() {
    double withheld = 0;
    for (const WithheldCoins* coins : _withheld) withheld += coins->coins;
    _previous = std::exchange(_shown, std::max(0., _counted - withheld));
    if (_shown == _previous) return;
    send(NotesBalance::BALANCE_UPDATED, _shown);
}

Ref<WithheldCoins> BalanceProxy::withhold(double coins) {
    auto withheld = rt::make<WithheldCoins>(*this, coins);
    _withheld.push_back(withheld.get());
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

void BalanceProxy::forgetWithheld() {
    while (!_withheld.empty()) forget(*_withheld.back());
    _levelBonus = nullptr;
}

void BalanceProxy::updateCoins(double balance) {
    if (!std::isnan(balance)) forgetWithheld();
    count(balance);
}

Ref<WithheldCoins> BalanceProxy::updateCoins(double balance, double award) {
    forgetWithheld();
    auto withheld = withhold(award);
    count(balance);
    return withheld;
}

void BalanceProxy::updateAfterSpin(const GameProgressEventResult& result) {
    const auto& details = result.LevelUpDetails;
    const auto& progress = core().proxy<LevelProgressProxy>().levelProgress();
    if (details && progress && details->NewLevel > progress->currentLevel) {
        if (_levelBonus) forget(*_levelBonus);  // nobody has told of that level
        _levelBonus = withhold(details->BonusCoins);
    }
    count(result.NewCoins);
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
    count(_counted + amount);
}

Ref<WithheldCoins> BalanceProxy::addLater(double amount) {
    checkAmount(amount, "add");
    auto withheld = withhold(amount);
    count(_counted + amount);
    return withheld;
}

Ref<WithheldCoins> BalanceProxy::takeBack(double award) {
    auto withheld = withhold(award);
    show();
    return withheld;
}

void BalanceProxy::subtractCoins(double amount) {
    checkAmount(amount, "subtract");
    count(_counted - amount);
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

// Once promised, an award comes. A balance of the server that comes earlier holds it already.
class AwardBalanceAfterAnimationCommand : public rt::Simple<UpdateBalanceAfterDelayVO> {
    void run(UpdateBalanceAfterDelayVO award) override {
        auto& balance = core().proxy<BalanceProxy>();
        rt::loop().after(&balance, award.delay, [coins = balance.addLater(award.value)] { coins->close(); });
    }
};

class FetchBalanceCommand : public rt::Simple<> {
    void run() override { send(NotesBalance::BALANCE_FETCHED, core().proxy<BalanceProxy>().balance()); }
};

// What has changed the balance meanwhile may be newer than the answer. Calls that fail leave it as it is.
void askForCoins(BalanceProxy& balance, int repeats) {
    static constexpr rt::Ms PAUSE = 2_s;
    auto call = balance.core().service<ServiceDelegateFactory>()->gameEvent().getPlayerCoins();
    call->sigComplete.once(&balance, [&balance, repeats, before = balance.counted()](ServiceDelegate& call) {
        if (const auto result = call.answer<GetPlayerCoinsResult>())
            return balance.counted() == before ? balance.updateCoins(result->Coins)
                                               : askForCoins(balance, repeats);
        if (call.outcome() == ServiceDelegate::Outcome::abandoned || repeats == 0) return;
        rt::loop().after(&balance, PAUSE, [&balance, repeats] { askForCoins(balance, repeats - 1); });
    });
    balance.core().proxy<AMFServiceProxy>().invoke(call);
}

class GetBalanceFromServerCommand : public rt::Simple<> {
    void run() override {
        constexpr int REPEATS = 2;
        askForCoins(core().proxy<BalanceProxy>(), REPEATS);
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
