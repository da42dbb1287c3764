#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerPlatform(rt::Core& console);
}
