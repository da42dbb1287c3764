#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerModel(rt::Core& core);  // how what the app knows is loaded, and follows the servers
}
