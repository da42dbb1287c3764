#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerBootstrap(rt::Core& core);
}
