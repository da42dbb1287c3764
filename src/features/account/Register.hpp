#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerAccount(rt::Core& core);
}
