#include "service/Register.hpp"
#include "contracts/Game.hpp"

namespace kelo {

void registerService(rt::Core&) {
    for (auto group : {describeTournamentsContracts, describeGameDataContracts, describeGameContracts,
                       registerTournamentsContracts, registerGameDataContracts, registerGameContracts})
        group();
}

}  // namespace kelo
