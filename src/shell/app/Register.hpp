#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerApp(rt::Core& core);
}
