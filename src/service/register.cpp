/*
 * Describes the service's contracts in one call: tournaments, game data, then game.
 */
#include "service/Register.hpp"
#include "contracts/Game.hpp"

namespace kelo {

void registerService(rt::Core&) {
    describeTournamentsContracts();
    describeGameDataContracts();
    describeGameContracts();
}

}  // namespace kelo
