#pragma once

namespace rt {
class Core;
}

namespace kelo {

void registerVip(rt::Core& core);

}  // namespace kelo
