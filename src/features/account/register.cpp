#include "features/account/Register.hpp"
#include "features/account/AccountCommands.hpp"
#include "features/account/AccountOverlay.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(HollinLoginOverlay, (BaseSlotsOverlayView), ())

void registerAccount(rt::Core& core) {
    bindAccount(core);
    bindAccountOverlay(core);
    addSkinnable<HollinLoginOverlay>("com.kelo.mobile.slots.nox.view.login::HollinLoginOverlay");
}

}  // namespace kelo
