#pragma once

namespace rt {
class Core;
}

namespace kelo {

void registerSlot(rt::Core& core);

}  // namespace kelo
