#include "shell/app/Register.hpp"
#include "shell/app/CommonControls.hpp"
#include "shell/app/Loading.hpp"
#include "shell/app/StartupItems.hpp"

namespace kelo {

void registerApp(rt::Core& core) {
    bindStartupItems(core);
}

}  // namespace kelo
