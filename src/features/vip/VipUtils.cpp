#include "features/vip/VipUtils.hpp"

#include "common/utils/Text.hpp"
#include "shell/skin/SkinMap.hpp"

namespace kelo::VipUtils {

std::uint32_t tierColour(std::string_view table, std::string_view tierName) {
    const rt::Value colours = SkinMap::getValue("colours." + std::string(table)),
                    own = colours[StringTools::toUpperCase(tierName)];
    return (own.truthy() ? own : colours["UNKNOWN"]).toUint();
}

std::string tierPicture(const CompatibleAssetsManager& assets, std::string_view id, std::string_view tierName,
                        std::string_view fallback) {
    auto of = [&](std::string_view name) {
        return StringTools::replace(id, TIER_NAME, StringTools::toLowerCase(name));
    };
    const std::string own = of(tierName);
    return assets.assetPack->texture(own) ? own : of(fallback);
}

double tierProgress(const List<VipTierModel>& tiers, const VipProfile& profile) {
    auto tier = std::find_if(tiers.begin(), tiers.end(),
                             [&](const auto& tier) { return tier->tierID == profile.tierID; });
    if (tier == tiers.end() || tier + 1 == tiers.end()) return 1;
    return progressBetween(**tier, **(tier + 1), profile.tierPoints).part;
}

}  // namespace kelo::VipUtils
