/*
 * Declares the exhibits of the store with one common signature, so that a caller can keep them in
 * a table of function pointers; each call queues a new overlay through the core's OverlayProxy,
 * which has to be there before the call.
 */
#pragma once
#include "runtime/core/Core.hpp"
#include "shell/widgets/CompatibleAssetsManager.hpp"

// The store and the pop-ups after purchases, with sample packages.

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
