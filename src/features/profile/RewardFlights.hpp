#pragma once

namespace rt {
class Core;
}

namespace kelo {

// Lets what Rewards.hpp describes fly to where it is counted, above everything else on the screen.
void bindRewardFlights(rt::Core& core);

}  // namespace kelo
