#include "features/dailyspin/Register.hpp"
#include "features/dailyspin/DailySpinResultsOverlay.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(DailySpinResultsOverlay, (BaseSlotsOverlayView),
                      (prizeX, coinsY, totalY, partsBox, invitationBox, totalStyle, reasonStyle, coinsStyle,
                       invitationStyle, connectButtonStyle, friendsButtonStyle))

void registerDailySpin(rt::Core& core) {
    bindDailySpin(core);
    addSkinnable<DailySpinResultsOverlay>(
        "com.kelo.mobile.slots.nox.view.overlay.dailyspin::DailySpinResultsOverlay");
}

}  // namespace kelo
