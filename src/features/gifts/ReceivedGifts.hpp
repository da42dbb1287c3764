#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// Sorts the requests that others have sent to the player: valid gifts wait, everything else is deleted.
class ProcessAppRequestsCommand : public rt::Simple<> {
    void run() override;
};

// Loads new requests from the social network, then sorts them and shows the gifts.
class RefreshGiftsCommand : public rt::AsyncMacro {
    void init() override;
};

class CheckForPendingCoinGiftsCommand : public rt::Simple<> {  // shows them, too
    void run() override;
};

void bindReceivedGifts(rt::Core& core);

}  // namespace kelo
