#pragma once
#include "services/platform/PlatformAPI.hpp"

namespace kelo {

// The requests that other players have sent the player through Facebook. The unreadable ones are listed so that the
// caller can delete them.
struct FacebookAppRequests {
    // `followed` has the ids of the requests by which the player came into the app, joined by commas.
    FacebookAppRequests(const Value& list, std::string_view followed);

    std::vector<Ref<Q9ViralActionVO>> readable;
    std::vector<std::string> unreadable;  // ids
};

}  // namespace kelo
