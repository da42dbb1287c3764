#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerNative(rt::Core& core);  // describes the records that the device's tools return
}
