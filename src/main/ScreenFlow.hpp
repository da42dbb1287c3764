#pragma once

namespace rt {
class Core;
}

namespace kelo {

// Which screens there are, and how the app gets from the start to the login and from there to the lobby.
void registerShell(rt::Core& core);

}  // namespace kelo
