#include "features/account/Register.hpp"
#include "features/account/AccountCommands.hpp"

namespace kelo {

void registerAccount(rt::Core& core) {
    bindAccount(core);
}

}  // namespace kelo
