#pragma once
#include "runtime/core/Core.hpp"

namespace slots {

// Binds the engine's commands, which carry out what the player or a view asks for.
void bindCommands(rt::Core& core);

}  // namespace slots
