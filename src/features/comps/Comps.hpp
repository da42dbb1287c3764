#pragma once
#include "model/awards/Rewards.hpp"
#include "runtime/core/Core.hpp"

namespace kelo {

// Prepares the startup items that tell the player about the operator's presents, one for each kind. The presents have
// come with the profile, whose figures already include them.
class CheckForCompGiftsCommand : public rt::Simple<> {
    void run() override;
};

std::string slotOf(const CompVO& comp);  // the machine's id, such as "frostfox" of "gameskin|frostfox"

}  // namespace kelo
