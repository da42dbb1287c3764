#include "features/messages/Register.hpp"
#include "features/messages/MessageOverlay.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(MOTDOverlayView, (BaseSlotsOverlayView), ())

void registerMessages(rt::Core& core) {
    bindMessageOverlays(core);
    addSkinnable<MOTDOverlayView>("com.kelo.mobile.slots.nox.view.motd::MOTDOverlayView");
}

}  // namespace kelo
