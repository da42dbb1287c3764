#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// What waits for the moment when a player comes back from a machine: at most one question at a time.
class ReturnToLobbyAutoPromptsCommand : public rt::Simple<> {
    void run() override;
    bool takeBigWin();  // true once after one
    void askForRating();
};

}  // namespace kelo
