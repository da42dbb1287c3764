#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/loop/Loop.hpp"

// The timed bonus: how many coins the player can collect about once an hour, and when the next ones come.

namespace kelo {

// Counts down to the next bonus. It sends no signals between stop() and start(), while the app is in the background.
class BonusCounterModel final : public rt::Object {
public:
    rt::Ms remaining() const;
    bool bonusAvailable() const { return remaining() <= 0_ms; }

    void countDown(rt::Ms time);  // the bonus comes after this time
    void start();                 // sends a first signal at once
    void stop();

    rt::Signal<> sigCountdownStart, sigCountdownComplete;
    rt::Signal<> sigTick;  // twice a second in between

private:
    void tick();

    rt::Ms _end{};
    rt::Id _ticks = 0;
    bool _isCounting = false;
};

class BonusAllocationProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BonusAllocationProxy";

    const rt::Ref<BonusCounterModel> bonusCounterModel = rt::make<BonusCounterModel>();

    void setAllocationDetails(double levelsCoins, rt::Ms interval, bool isDoubled);  // announces them
    double coins() const;                          // what the next bonus brings, in hundredths of a coin
    rt::Ms interval() const { return _interval; }  // the time from one bonus to the next
    bool isDoubled() const { return _isDoubled; }
    void countFromLastBonus();  // restarts the countdown from the last bonus in the player's profile

    bool startedCollectProceedure = false;     // until the coins have landed, or the call has failed
    std::string mediatorNameThatClaimedBonus;  // whose button the player tapped to collect the last bonus

protected:
    void onClose() override { bonusCounterModel->close(); }

private:
    double _levelsCoins = 0;
    rt::Ms _interval{};
    bool _isDoubled = false;
};

// Must run whenever the lobby's metadata or the player's level have changed.
class UpdateBonusAllocationDetailsCommand : public rt::Simple<> {
    void run() override;
};

class StartBonusCounterCommand : public rt::Simple<> {
    void run() override { core().proxy<BonusAllocationProxy>().bonusCounterModel->start(); }
};
class StopBonusCounterCommand : public rt::Simple<> {
    void run() override { core().proxy<BonusAllocationProxy>().bonusCounterModel->stop(); }
};

}  // namespace kelo
