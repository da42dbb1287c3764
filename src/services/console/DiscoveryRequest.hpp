#pragma once
#include "common/contracts/Discovery.hpp"
#include "services/platform/PlatformProxy.hpp"

namespace kelo {

// Makes the request for a session for the player of the platform. Only the first request of a launch contains the
// launch parameters.
Ref<SimpleDiscoveryRequest> makeDiscoveryRequest(const console::PlatformProxy& platform,
                                                 const std::string& version);

}  // namespace kelo
