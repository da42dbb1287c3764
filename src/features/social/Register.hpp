#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerSocial(rt::Core& core);
}
