#include "features/lobby/screen/Register.hpp"
#include "features/lobby/screen/DownloadSlotOverlay.hpp"
#include "features/lobby/screen/LevelLockOverlay.hpp"
#include "features/lobby/screen/LobbyList.hpp"
#include "features/lobby/screen/OwnSlotOverlay.hpp"
#include "features/lobby/screen/SlotOverlays.hpp"
#include "features/lobby/screen/Toolbar.hpp"
#include "features/lobby/screen/Tutorial.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(LobbyItemTopFlagPanel, (),
                      (squareWidth, towerWidth, quadWidth, squareFont, towerFont, quadFont))
BOOST_DESCRIBE_STRUCT(SlotIconProgressBar, (), (font))
BOOST_DESCRIBE_STRUCT(LockedHeader, (), (labelFont, quadFont, padlockY))
BOOST_DESCRIBE_STRUCT(LobbyListRenderer, (), (iconOffsetTop, iconOffsetBottom))
BOOST_DESCRIBE_STRUCT(MotdLobbyListRenderer, (LobbyListRenderer), ())
BOOST_DESCRIBE_STRUCT(SlotLobbyListRenderer, (LobbyListRenderer),
                      (ribbonY, progressBarOffsetY, flagOffset, flagYUnderRibbon, flagScale, lockY))
BOOST_DESCRIBE_STRUCT(LobbyBottomToolbar, (),
                      (buttonStyle, textButtonStyle, middleY, buttonGap, bonusGap, textButtonGap, logoGap))

BOOST_DESCRIBE_STRUCT(TutorialArrowComponent, (), (cardWidth, cardsGap, headerFont, bodyFont))
BOOST_DESCRIBE_STRUCT(SlotP2PLockedOverlay, (SimpleMessageOverlay), (machineHeight, machineY))
BOOST_DESCRIBE_STRUCT(UnlockedSlotOverlay, (SlotP2PLockedOverlay), ())

BOOST_DESCRIBE_STRUCT(VipRewardCornerBanner, (), (pointsFont, labelFont, fontConfig))
BOOST_DESCRIBE_STRUCT(SlotLevelLockedOverlay, (SimpleMessageOverlay),
                      (btnPay2UnlockStyle, cornerBannerOffset, feedbackHeaderStyle, feedbackBodyStyle))
BOOST_DESCRIBE_STRUCT(DownloadSlotOverlay, (SimpleMessageOverlay), (mobileDownloadFontStyle, headingStyle))
BOOST_DESCRIBE_STRUCT(SlotPurchaseCompleteOverlayView, (SimpleMessageOverlay),
                      (machineHeight, machineY, messageY, rewardSize, rewardFont))
BOOST_DESCRIBE_STRUCT(CompingSlotOverlayView, (SlotPurchaseCompleteOverlayView), (invitationY, unlockFont))

void registerLobbyViews(rt::Core& core) {
    bindSlotOverlays(core);
    bindLevelLockOverlay(core);
    bindOwnSlotOverlay(core);
    addSkinnable<SlotPurchaseCompleteOverlayView>(
        "com.kelo.mobile.slots.nox.view.payment.complete::SlotPurchaseCompleteOverlayView");
    addSkinnable<CompingSlotOverlayView>(
        "com.kelo.mobile.slots.nox.view.overlay.comps::CompingSlotOverlayView");
    addSkinnable<TutorialArrowComponent>("com.kelo.mobile.slots.nox.view.tutorial::TutorialArrowComponent");
    addSkinnable<SlotP2PLockedOverlay>("com.kelo.mobile.slots.nox.view.overlay.slot::SlotP2PLockedOverlay");
    addSkinnable<UnlockedSlotOverlay>("com.kelo.mobile.slots.nox.view.overlay.slot::UnlockedSlotOverlay");
    addSkinnable<VipRewardCornerBanner>("com.kelo.mobile.slots.nox.view.overlay.slot::VipRewardCornerBanner");
    addSkinnable<SlotLevelLockedOverlay>(
        "com.kelo.mobile.slots.nox.view.overlay.slot::SlotLevelLockedOverlay");
    addSkinnable<DownloadSlotOverlay>("com.kelo.mobile.slots.nox.view.overlay.slot::DownloadSlotOverlay");
    addSkinnable<LobbyItemTopFlagPanel>(
        "com.kelo.mobile.slots.nox.view.screen.lobby.list::LobbyItemTopFlagPanel");
    addSkinnable<SlotIconProgressBar>(
        "com.kelo.mobile.slots.nox.view.screen.lobby.list::SlotIconProgressBar");
    addSkinnable<LockedHeader>("com.kelo.mobile.slots.nox.view.screen.lobby.list::LockedHeader");
    addSkinnable<LobbyListRenderer>("com.kelo.mobile.slots.nox.view.screen.lobby.list::LobbyListRenderer");
    addSkinnable<MotdLobbyListRenderer>(
        "com.kelo.mobile.slots.nox.view.screen.lobby.list::MotdLobbyListRenderer");
    addSkinnable<SlotLobbyListRenderer>(
        "com.kelo.mobile.slots.nox.view.screen.lobby.list::SlotLobbyListRenderer");
    addSkinnable<LobbyBottomToolbar>("com.kelo.mobile.slots.nox.view.screen.lobby::LobbyBottomToolbar");
}

}  // namespace kelo
