#pragma once
#include <array>

#include "model/player/VipProfile.hpp"

namespace kelo {

// What a tier makes more of; while plus mode runs, even more.
enum class PlusModeBenefitType { COIN_PURCHASES, DAILY_BONUS, HOURLY_BONUS };

struct TierBonus {
    Real multiplier, plusMultiplier;        // not a number, or 0: there is none
    std::string display, plusDisplay = {};  // as the player reads them
};

struct VipBenefit {
    std::string key, displayName, displayValue;
};

struct VipTierModel final : rt::Object {
    int tierID = 0;
    std::string tierName = "BRONZE";
    unsigned qtp = 0;  // the points from which a player belongs to it
    std::vector<VipBenefit> benefits;

    const TierBonus& bonus(PlusModeBenefitType type) const { return _bonuses[std::size_t(type)]; }
    TierBonus& bonus(PlusModeBenefitType type) { return _bonuses[std::size_t(type)]; }
    double multiplier(PlusModeBenefitType type, bool isInPlusMode) const;  // 1 when it adds nothing

    static const Ref<VipTierModel> EMPTY;  // stands for none

private:
    std::array<TierBonus, 3> _bonuses;
};

// How far the way from one tier to the next has been gone.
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
