#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerMessages(rt::Core& core);
}
