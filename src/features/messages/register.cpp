#include "features/messages/Register.hpp"
#include "features/messages/MessageOverlay.hpp"

namespace kelo {

void registerMessages(rt::Core& core) {
    bindMessageOverlays(core);
}

}  // namespace kelo
