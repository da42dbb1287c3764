#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/value/Value.hpp"

namespace kelo {

struct Desktop;

// The message core of the whole app, except for the console.
rt::Core& lobby();

// Starts the console and then the lobby, and returns when a step has to wait. Throws if the app can't start.
void startApp(const rt::Value& settings);
void endApp();

// Runs the app until it ends and returns the program's exit code. Errors that prevent the start are shown.
int runApp(Desktop& desktop, bool isDebug = false);  // isDebug turns the debug tools on

}  // namespace kelo
