#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerNative(rt::Core& core);
}
