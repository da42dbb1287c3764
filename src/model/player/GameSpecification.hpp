#pragma once
#include <map>

#include "common/contracts/Device.hpp"
#include "common/contracts/GameData.hpp"
#include "runtime/core/Core.hpp"

namespace kelo {

// The server's rule book: levels, achievements, gifts, and how long slots stay on the device.
class MobileGameSpecificationProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BaseGameSpecificationProxy";

    void setGameSpecification(Ref<GameSpecificationVO> specification);

    int version() const { return int(_specification->Version); }
    // The interval of the timed bonus, in ms, unless the lobby's metadata have one.
    double allocationFrequency() const { return _specification->AllocationFrequency; }
    const List<AchievementVO>& achievements() const { return _specification->Achievements; }
    int getSlotMaxDaysToCache(DeviceOS os) const {
        return os == DeviceOS::IOS ? _specification->IosAssetCacheExpiry
                                   : _specification->AndroidAssetCacheExpiry;
    }
    Ref<AppLovinSpecificationVO> getAppLovinSpecification() const;

    Ref<LevelVO> getLevel(unsigned level) const;
    Ref<LevelVO> getNextLevelOrNull(const Ref<LevelVO>& level) const;
    Ref<OpenGiftSpecificationVO> getOpenGiftSpecOrNull(const std::string& name) const;

private:
    Ref<GameSpecificationVO> _specification;
    std::map<unsigned, Ref<LevelVO>> _levels;
    std::map<std::string, Ref<OpenGiftSpecificationVO>> _openGifts;
};

}  // namespace kelo
