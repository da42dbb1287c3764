#pragma once

namespace rt {
class Core;
}

namespace kelo {

// Binds what happens when the player leaves the app and returns to it.
void bindResume(rt::Core& core);

}  // namespace kelo
