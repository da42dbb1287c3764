#pragma once
#include "runtime/core/Core.hpp"
#include "shell/widgets/CompatibleAssetsManager.hpp"

// Tiers, plus mode and presents, for a sample player.

namespace gallery {

using Exhibit = void(rt::Core& core, const kelo::CompatibleAssetsManager& assets);

Exhibit showTiers, showTopTier, showBenefits, showPlusBenefits, showVipWelcome, showNewTier, showNoVipData,
    showChipsPresent, showOnePresent, showPointsPresent, showSlotPresent, showPlusInfo, showPlusBoost,
    showPlusEnded, showPlusRunningOut, showPlusReminder, showTellMeMore, showPlusGrowl, showPlusWarning;

}  // namespace gallery
