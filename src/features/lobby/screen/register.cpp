#include "features/lobby/screen/Register.hpp"
#include "features/lobby/screen/DownloadSlotOverlay.hpp"
#include "features/lobby/screen/LevelLockOverlay.hpp"
#include "features/lobby/screen/LobbyList.hpp"
#include "features/lobby/screen/OwnSlotOverlay.hpp"
#include "features/lobby/screen/SlotOverlays.hpp"
#include "features/lobby/screen/Toolbar.hpp"
#include "features/lobby/screen/Tutorial.hpp"

namespace kelo {

void registerLobbyViews(rt::Core& core) {
    bindSlotOverlays(core);
    bindLevelLockOverlay(core);
    bindOwnSlotOverlay(core);
}

}  // namespace kelo
