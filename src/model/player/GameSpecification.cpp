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

Ref<LevelVO> MobileGameSpecificationProxy::getLevelOrNull(unsigned level) const {
    return findOrNull(_levels, level);
}

Ref<LevelVO> MobileGameSpecificationProxy::getNextLevelOrNull(const Ref<LevelVO>& level) const {
    return getLevelOrNull(checkNotNull(level, "currentLevel must not be null")->Level + 1);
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
