#pragma once

namespace rt {
class Core;
}

namespace kelo {

// Binds the commands that let rewards fly to the profile bar, above everything else on the screen. The notifications
// for them are described in model/awards/Rewards.hpp.
void bindRewardFlights(rt::Core& core);

}  // namespace kelo
