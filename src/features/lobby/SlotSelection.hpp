#pragma once

namespace rt {
class Core;
}

namespace kelo {

// Binds what happens when the player chooses a machine, in the lobby or on a pop-up.
void bindSlotSelection(rt::Core& core);

}  // namespace kelo
