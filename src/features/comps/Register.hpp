#pragma once

namespace rt {
class Core;
}

namespace kelo {

void registerComps(rt::Core& core);

}  // namespace kelo
