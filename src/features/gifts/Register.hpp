#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerGifts(rt::Core& core);
}
