#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerStore(rt::Core& core);
}
