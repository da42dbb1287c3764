#include "features/Register.hpp"
#include "features/account/AccountCommands.hpp"
#include "features/account/AccountOverlay.hpp"

namespace kelo {

void registerAccount(rt::Core& core) {
    bindAccount(core);
    bindAccountOverlay(core);
}

}  // namespace kelo
