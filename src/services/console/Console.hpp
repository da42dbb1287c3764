#pragma once
#include "runtime/core/Core.hpp"
#include "services/console/Connection.hpp"

// The console is a message core of its own. It signs players in and keeps their session. The lobby only knows the
// connection to it.

namespace kelo::console {

rt::Core& core();  // "kelo_console_mvc_core"

// Starts the console, once, with the app's settings. The result is the connection for the lobby. Throws when the
// settings name no server.
Ref<IQ9MobileConnection> start(const Value& parameters);

}  // namespace kelo::console
