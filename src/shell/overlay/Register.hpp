#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerOverlay(rt::Core& core);
}
