#pragma once

namespace rt {
class Core;
}

namespace kelo {

// From the tap on a counter to the coins, or to the reason why there are none.
void bindCollectBonus(rt::Core& core);

}  // namespace kelo
