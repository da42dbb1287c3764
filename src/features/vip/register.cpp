#include "features/vip/Register.hpp"
#include "features/vip/VipProxy.hpp"

namespace kelo {

void registerVip(rt::Core& core) {
    bindVip(core);
}

}  // namespace kelo
