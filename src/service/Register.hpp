#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerService(rt::Core& core);  // the game service's records, after those of the console
}
