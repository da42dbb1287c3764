#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerPlatform(rt::Core& console);  // binds the commands that start and reset a platform
}
