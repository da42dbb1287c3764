#include "shell/overlay/Register.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/overlay/PictureOverlays.hpp"

namespace kelo {

void registerOverlay(rt::Core& core) {
    bindOverlays(core);
}

}  // namespace kelo
