#pragma once
#include "runtime/core/Core.hpp"
#include "shell/widgets/CompatibleAssetsManager.hpp"

// What buying looks like, with packages of the gallery's own.

namespace gallery {

void showStore(rt::Core& core, const kelo::CompatibleAssetsManager& assets);
void showPlusStore(rt::Core& core, const kelo::CompatibleAssetsManager& assets);
void showBonusInStore(rt::Core& core, const kelo::CompatibleAssetsManager& assets);
void showNoOffers(rt::Core& core, const kelo::CompatibleAssetsManager& assets);
void showNoChips(rt::Core& core, const kelo::CompatibleAssetsManager& assets);
void showProcessing(rt::Core& core, const kelo::CompatibleAssetsManager& assets);
void showPurchase(rt::Core& core, const kelo::CompatibleAssetsManager& assets);
void showBoughtSlot(rt::Core& core, const kelo::CompatibleAssetsManager& assets);

}  // namespace gallery
