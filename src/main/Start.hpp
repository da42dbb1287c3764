#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/value/Value.hpp"

namespace kelo {

struct Desktop;

// The core that the app lives in.
rt::Core& lobby();

// Starts the console and then the lobby, up to the first step that waits. Throws what makes a start impossible.
void startApp(const rt::Value& settings);
void endApp();

// From the start to the end; returns the program's exit code. Whatever makes a start impossible is told once.
int runApp(Desktop& desktop, bool isDebug = false);  // with the debug tools

}  // namespace kelo
