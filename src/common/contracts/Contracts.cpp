#include "common/contracts/Contracts.hpp"

#include "common/contracts/Discovery.hpp"
#include "common/contracts/Game.hpp"

namespace kelo {

// A record can only be described after its base, hence the order.
void describeContracts() {
    describeEnvelopeContracts();
    describeDiscoveryContracts();
    describeLobbyContracts();
    describePlatformContracts();
    describeTournamentsContracts();
    describeGameDataContracts();
    describeGameContracts();
}

}  // namespace kelo
