#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// Sorts what others sent: good gifts wait for the player, all else is deleted.
class ProcessAppRequestsCommand : public rt::Simple<> {
    void run() override;
};

// Asks the network for new ones first.
class RefreshGiftsCommand : public rt::AsyncMacro {
    void init() override;
};

class CheckForPendingCoinGiftsCommand : public rt::Simple<> {  // and shows them
    void run() override;
};

void bindReceivedGifts(rt::Core& core);

}  // namespace kelo
