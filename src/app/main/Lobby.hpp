#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/value/Value.hpp"

namespace kelo {

// The core that the app lives in.
rt::Core& lobby();

// Starts the console and then the lobby, up to the first step that waits. Throws what makes a start impossible.
void startApp(const rt::Value& settings);
void endApp();

}  // namespace kelo
