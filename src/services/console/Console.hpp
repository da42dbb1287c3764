#pragma once
#include "runtime/core/Core.hpp"
#include "services/console/Connection.hpp"

// The console: a message core of its own, which signs players in and keeps their session. The lobby knows nothing of it
// but the connection.

namespace kelo::console {

rt::Core& core();  // "kelo_console_mvc_core"

// Once, with the app's settings; the connection is for the lobby. Throws when they name no server.
Ref<IQ9MobileConnection> start(const Value& parameters);

}  // namespace kelo::console
