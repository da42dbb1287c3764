#pragma once

namespace rt {
class Core;
}

namespace kelo {

// What a tap on a machine leads to, from wherever it comes.
void bindSlotSelection(rt::Core& core);

}  // namespace kelo
