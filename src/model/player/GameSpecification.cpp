#include "model/player/GameSpecification.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Checks.hpp"

namespace kelo {

template <class Map, class Key>
static auto findOrNull(const Map& map, const Key& key) {
    auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}

void MobileGameSpecificationProxy::setGameSpecification(Ref<GameSpecificationVO> specification) {
    _specification = std::move(specification);
    _levels.clear();
    _openGifts.clear();
    for (const Ref<LevelVO>& level : _specification->Levels) _levels[level->Level] = level;
    for (const Ref<OpenGiftSpecificationVO>& gift : _specification->OpenGiftSpecifications)
        _openGifts[gift->OpenGiftName] = gift;
}

// A player may have a level that the operator has taken out of the table. It keeps its number, and brings as much as the
// next lower one.
Ref<LevelVO> MobileGameSpecificationProxy::getLevel(unsigned level) const {
    auto own = rt::make<LevelVO>();
    own->Level = level;
    if (_levels.empty()) return own;
    const auto next = _levels.upper_bound(level);
    const LevelVO& known = *(next == _levels.begin() ? next : std::prev(next))->second;
    own->RequiredXp = known.RequiredXp;
    own->BonusCoins = known.BonusCoins;
    own->AllocationCoins = known.AllocationCoins;
    return own;
}

Ref<LevelVO> MobileGameSpecificationProxy::getNextLevelOrNull(const Ref<LevelVO>& level) const {
    const auto next = _levels.upper_bound(checkNotNull(level, "currentLevel must not be null")->Level);
    return next == _levels.end() ? nullptr : next->second;
}

Ref<OpenGiftSpecificationVO> MobileGameSpecificationProxy::getOpenGiftSpecOrNull(
    const std::string& name) const {
    const auto gift = findOrNull(_openGifts, name);
    if (!gift)
        logger<MobileGameSpecificationProxy>().error("OpenGift [" + name +
                                                     "] does not exist in the game specification");
    return gift;
}

Ref<AppLovinSpecificationVO> MobileGameSpecificationProxy::getAppLovinSpecification() const {
    const auto& partners = _specification->AdPartnerSpecifications;
    if (partners && partners->AppLovinSpecification) return partners->AppLovinSpecification;
    logger<MobileGameSpecificationProxy>().warning(
        "No AppLovinSpecification suppied in the GameSpec, returning a default value");
    auto usual = rt::make<AppLovinSpecificationVO>();
    usual->AppLovinLevel = 100;
    usual->AppLovinNumberOfDeposits = usual->AppLovinDisplaysPerSession =
        usual->ChartboostDisplaysPerSession = 1;
    usual->AppLovinDaysSinceInstall = 75;
    return usual;
}

}  // namespace kelo
