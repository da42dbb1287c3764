#include "contracts/Contracts.hpp"

#include "contracts/Discovery.hpp"
#include "contracts/Game.hpp"

namespace kelo {

void describeContracts() {  // each group after those that its records build on
    describeEnvelopeContracts();
    describeDiscoveryContracts();
    describeLobbyContracts();
    describePlatformContracts();
    describeTournamentsContracts();
    describeGameDataContracts();
    describeGameContracts();
}

}  // namespace kelo
