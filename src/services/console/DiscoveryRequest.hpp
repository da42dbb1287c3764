#pragma once
#include "common/contracts/Discovery.hpp"
#include "services/platform/PlatformProxy.hpp"

namespace kelo {

// Asks for a session for the player of the platform. What the launch told goes into the first request alone.
Ref<SimpleDiscoveryRequest> makeDiscoveryRequest(const console::PlatformProxy& platform,
                                                 const std::string& version);

}  // namespace kelo
