#include "features/Register.hpp"
#include "features/vip/PlusGrowl.hpp"
#include "features/vip/PlusOverlays.hpp"
#include "features/vip/PlusTriggers.hpp"
#include "features/vip/VipOverlay.hpp"

namespace kelo {

void registerVip(rt::Core& core) {
    bindVipOverlay(core);
    bindPlusOverlays(core);
    bindPlusGrowls(core);
    bindPlusTriggers(core);
}

}  // namespace kelo
