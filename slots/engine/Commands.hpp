#pragma once
#include "runtime/core/Core.hpp"

namespace slots {

void bindCommands(rt::Core& core);  // what the engine does when the player or a view asks for something

}  // namespace slots
