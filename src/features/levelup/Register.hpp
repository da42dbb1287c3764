#pragma once

namespace rt {
class Core;
}

namespace kelo {

// What follows when the player has reached a new level.
void registerLevelUp(rt::Core& core);

}  // namespace kelo
