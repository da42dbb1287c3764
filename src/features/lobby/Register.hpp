#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerLobby(rt::Core& core);
}
