#include "features/bonus/Register.hpp"
#include "features/bonus/BonusCountdownComponent.hpp"
#include "features/bonus/CollectBonus.hpp"

namespace kelo {

void registerBonus(rt::Core& core) {
    bindCollectBonus(core);
}

}  // namespace kelo
