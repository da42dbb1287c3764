#include "common/contracts/Contracts.hpp"

#include "common/contracts/Discovery.hpp"
#include "common/contracts/Game.hpp"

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
