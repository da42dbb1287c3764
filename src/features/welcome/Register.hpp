#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerWelcome(rt::Core& core);
}
