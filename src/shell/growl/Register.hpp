#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerGrowl(rt::Core& core);
}
