#include "model/awards/BonusAllocation.hpp"

#include "common/notes/PlayerNotes.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"

namespace kelo {

// ---- The countdown

rt::Ms BonusCounterModel::remaining() const {
    return std::max(_end - rt::loop().runMs(), 0_ms);
}

void BonusCounterModel::countDown(rt::Ms time) {
    _end = rt::loop().runMs() + time;
    if (time <= 0_ms) {
        if (_isCounting) tick();
        return;
    }
    const bool begins = !std::exchange(_isCounting, true);
    start();
    if (begins) sigCountdownStart.dispatch();
}

void BonusCounterModel::start() {
    if (!_isCounting) return;
    if (!_ticks) _ticks = rt::loop().every(this, 500_ms, &BonusCounterModel::tick);
    tick();
}

void BonusCounterModel::stop() {
    end(std::exchange(_ticks, 0));
}

void BonusCounterModel::tick() {
    if (!bonusAvailable()) return sigTick.dispatch();
    stop();
    _isCounting = false;
    sigCountdownComplete.dispatch();
}

// ---- What it brings

void BonusAllocationProxy::setAllocationDetails(double levelsCoins, rt::Ms interval, bool isDoubled) {
    _levelsCoins = levelsCoins;
    _interval = interval;
    _isDoubled = isDoubled;
    countFromLastBonus();
    send(NotesBonus::UPDATE_ALLOCATION_COUNTER);
}

double BonusAllocationProxy::coins() const {
    const double multiplier = core().proxy<VipProxy>().multiplier(PlusModeBenefitType::HOURLY_BONUS);
    return std::round(_levelsCoins * multiplier) * (_isDoubled ? 2 : 1);
}

void BonusAllocationProxy::countFromLastBonus() {
    bonusCounterModel->countDown(
        core().proxy<PlayerProfileProxy>().calculateTimeUntilNextAllocation(_interval));
}

void UpdateBonusAllocationDetailsCommand::run() {
    double coins = 0;
    rt::Ms interval{};
    if (const auto& progress = core().proxy<LevelProgressProxy>().levelProgress()) {
        const auto& specification = core().proxy<MobileGameSpecificationProxy>();
        coins = specification.getLevel(progress->currentLevel)->AllocationCoins;
        interval = specification.allocationFrequency() * 1_ms;
    }
    const auto& metaData = core().proxy<MetaDataProxy>();
    if (metaData.hasFlag(FlagTypes::BONUS_ALLOCATION_INTERVAL))
        interval = metaData.metaData()->getFlagValue(FlagTypes::BONUS_ALLOCATION_INTERVAL).toReal() * 60_s;
    core().proxy<BonusAllocationProxy>().setAllocationDetails(coins, interval,
                                                              metaData.hasFlag(FlagTypes::IS_DOUBLE_BONUS));
}

}  // namespace kelo
