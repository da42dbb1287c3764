#pragma once

namespace rt {
class Core;
}

namespace kelo {
void bindSentGifts(rt::Core& core);
}
