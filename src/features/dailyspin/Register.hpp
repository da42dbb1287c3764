#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerDailySpin(rt::Core& core);
}
