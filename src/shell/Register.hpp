#pragma once

namespace rt {
class Core;
}

namespace kelo {

void registerScreen(rt::Core& core);
void registerOverlay(rt::Core& core);
void registerGrowl(rt::Core& core);
void registerSounds(rt::Core& core);

}  // namespace kelo
