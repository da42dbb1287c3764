#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerBonus(rt::Core& core);
}
