#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerLobbyViews(rt::Core& core);
}
