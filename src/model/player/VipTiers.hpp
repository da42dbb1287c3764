#pragma once
#include <array>

#include "model/player/VipProfile.hpp"

namespace kelo {

// The awards that a tier multiplies, with a larger factor in plus mode.
enum class PlusModeBenefitType { COIN_PURCHASES, DAILY_BONUS, HOURLY_BONUS };

struct TierBonus {
    Real multiplier, plusMultiplier;        // NaN or 0: there is none
    std::string display, plusDisplay = {};  // the texts that the player reads
};

struct VipBenefit {
    std::string key, displayName, displayValue;
};

struct VipTierModel final : rt::Object {
    int tierID = 0;
    std::string tierName = "BRONZE";
    unsigned qtp = 0;  // how many points a player needs for this tier
    std::vector<VipBenefit> benefits;

    const TierBonus& bonus(PlusModeBenefitType type) const { return _bonuses[std::size_t(type)]; }
    TierBonus& bonus(PlusModeBenefitType type) { return _bonuses[std::size_t(type)]; }
    double multiplier(PlusModeBenefitType type, bool isInPlusMode) const;  // 1 when the tier has none

    static const Ref<VipTierModel> EMPTY;  // returned when there is no such tier

private:
    std::array<TierBonus, 3> _bonuses;
};

// The player's progress from one tier to the next.
struct TierProgress {
    double part;  // 0 to 1
    double pointsLeft;
};
TierProgress progressBetween(const VipTierModel& tier, const VipTierModel& next, double points);

struct VipData final : rt::Object {
    Ref<VipProfile> vipProfile = VipProfile::MISSING;
    List<VipTierModel> vipTierConfigs;
};

// Throws when the document can't be used.
Ref<VipData> readVipData(std::string_view document, bool isGameControl);

}  // namespace kelo
