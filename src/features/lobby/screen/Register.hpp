#pragma once

namespace kelo {
void registerLobbyViews();  // their skins
}
