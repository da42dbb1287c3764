#pragma once

namespace rt {
class Core;
}

namespace kelo {

// What the player's coming and going mean to the app.
void bindResume(rt::Core& core);

}  // namespace kelo
