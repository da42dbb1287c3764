#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerLogin(rt::Core& core);
}
