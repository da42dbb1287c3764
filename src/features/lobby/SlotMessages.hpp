#pragma once

namespace rt {
class Core;
}

namespace kelo {

// What the player is told and asked on the way to a machine.
void bindSlotMessages(rt::Core& core);

}  // namespace kelo
