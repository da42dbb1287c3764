#include "features/login/Register.hpp"
#include "features/login/LoginCommands.hpp"
#include "features/login/LoginScreen.hpp"

namespace kelo {

void registerLogin(rt::Core& core) {
    bindLogin(core);
}

}  // namespace kelo
