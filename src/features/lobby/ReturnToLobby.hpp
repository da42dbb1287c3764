#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// Shows what has waited until the player comes back from a machine, with at most one question at a time.
class ReturnToLobbyAutoPromptsCommand : public rt::Simple<> {
    void run() override;
    bool takeBigWin();  // true only once after a big win
    void askForRating();
};

}  // namespace kelo
