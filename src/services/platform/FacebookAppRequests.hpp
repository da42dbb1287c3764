#pragma once
#include "services/platform/PlatformAPI.hpp"

namespace kelo {

// What other players have sent the player through the network. What nobody can read is only in the way there.
struct FacebookAppRequests {
    // The player has followed some of them into the app: their ids, joined by commas.
    FacebookAppRequests(const Value& list, std::string_view followed);

    std::vector<Ref<Q9ViralActionVO>> readable;
    std::vector<std::string> unreadable;  // ids
};

}  // namespace kelo
