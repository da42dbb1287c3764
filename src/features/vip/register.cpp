#include "features/vip/Register.hpp"
#include "features/vip/VipPictures.hpp"
#include "features/vip/VipProxy.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(VipTab, (), (tierOffsetY, plusIconOffset))

void registerVip(rt::Core& core) {
    bindVip(core);
    addSkinnable<VipTab>("com.kelo.mobile.slots.nox.view.vip::VipTab");
}

}  // namespace kelo
