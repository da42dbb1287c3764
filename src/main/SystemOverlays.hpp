#pragma once

namespace rt {
class Core;
}

namespace kelo {

// The system's own messages to the player: errors, no network, an app that is too old or has been closed.
void bindSystemOverlays(rt::Core& core);

}  // namespace kelo
