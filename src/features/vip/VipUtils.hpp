#pragma once
#include "model/player/VipTiers.hpp"
#include "shell/widgets/CompatibleAssetsManager.hpp"

// The colours and pictures of tiers. Names of tiers may be in upper or lower case.

namespace kelo::VipUtils {

// The placeholder for the tier's name in the ids of pictures.
inline constexpr std::string_view TIER_NAME = "[TIERNAME]";

// The tier's colour in a table of the skin, such as "paymentVip.PaymentCoinOffer". An operator may have other tiers.
std::uint32_t tierColour(std::string_view table, std::string_view tierName);
// The id of the tier's picture, or of the fallback's if the tier has none of its own.
std::string tierPicture(const CompatibleAssetsManager& assets, std::string_view id, std::string_view tierName,
                        std::string_view fallback = "bronze");

// The progress from the player's tier to the next one, from 0 to 1. It is 1 at the highest tier.
double tierProgress(const List<VipTierModel>& tiers, const VipProfile& profile);

}  // namespace kelo::VipUtils
