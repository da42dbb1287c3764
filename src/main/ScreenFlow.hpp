#pragma once

namespace rt {
class Core;
}

namespace kelo {

// Binds the way through the screens: from the start to the login, and from there to the lobby.
void bindScreenFlow(rt::Core& core);

}  // namespace kelo
