#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/loop/Loop.hpp"

// The coins that every player gets each hour or so: how many they are, and how long it is until the next ones.

namespace kelo {

// Counts down to the next bonus, and tells it only while somebody looks.
class BonusCounterModel final : public rt::Object {
public:
    rt::Ms remaining() const;
    bool bonusAvailable() const { return remaining() <= 0_ms; }

    void countDown(rt::Ms time);  // from now on
    void start();                 // tells it again, and at once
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
    double coins() const;  // of the next bonus, hundredths of one, as the server pays them
    rt::Ms interval() const { return _interval; }  // from one to the next
    bool isDoubled() const { return _isDoubled; }
    void countFromLastBonus();  // by the player's profile

    bool startedCollectProceedure = false;     // until the coins have landed, or the call has failed
    std::string mediatorNameThatClaimedBonus;  // the last one

protected:
    void onClose() override { bonusCounterModel->close(); }

private:
    double _levelsCoins = 0;
    rt::Ms _interval{};
    bool _isDoubled = false;
};

// Whenever the metadata or the player's level have changed.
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
