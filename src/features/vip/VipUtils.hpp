#pragma once
#include "model/player/VipTiers.hpp"
#include "shell/widgets/CompatibleAssetsManager.hpp"

// How views show a tier: by its name, in any case of letters.

namespace kelo::VipUtils {

inline constexpr std::string_view TIER_NAME = "[TIERNAME]";  // stands for it in the ids of pictures

// From a table of the skin, such as "paymentVip.PaymentCoinOffer".
std::uint32_t tierColour(std::string_view table, std::string_view tierName,
                         std::uint32_t byDefault = 0x33FF00);
// Of the fallback where the tier has no picture of its own.
std::string tierPicture(const CompatibleAssetsManager& assets, std::string_view id, std::string_view tierName,
                        std::string_view fallback = "bronze");

// From the player's tier to the next one, 0 to 1; at the top it is complete.
double tierProgress(const List<VipTierModel>& tiers, const VipProfile& profile);

}  // namespace kelo::VipUtils
