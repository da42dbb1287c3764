#pragma once
#include "model/awards/Rewards.hpp"
#include "runtime/core/Core.hpp"

namespace kelo {

// The operator's presents have come with the profile, and its figures hold them already. What is left is to tell the
// player, one kind after the other.
class CheckForCompGiftsCommand : public rt::Simple<> {
    void run() override;
};

std::string slotOf(const CompVO& comp);  // its id: "gameskin|frostfox"

}  // namespace kelo
