#include "features/social/Register.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/lobby/screen/Toolbar.hpp"
#include "features/social/FacebookLogin.hpp"
#include "features/social/FriendSelector.hpp"
#include "features/social/Invites.hpp"
#include "features/social/MergePrompt.hpp"
#include "features/social/Permissions.hpp"
#include "features/social/SocialPanel.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(PermissionsRequestOverlay, (SimpleMessageOverlay), (suppressFont))
BOOST_DESCRIBE_STRUCT(MergeAccountPromptOverlay, (BaseSlotsOverlayView),
                      (btnFacebookLoginFont, topTitleFont, topSecondLineTitleFont, btnPromptFont,
                       tfNegativeFont, tfContinueGuestFont, tfLearnMoreFont, fbLoginBtn, emailLoginBtn,
                       panelYPos, topTitleYOffset, bottomTitleYOffset, connectYPos, connectYPosBelowRows,
                       infoPanelsYPos))
BOOST_DESCRIBE_STRUCT(SaveProgressBenefitRow, (), (titleFont, descriptionFont, cardWidth))
BOOST_DESCRIBE_STRUCT(SingleItemFriendSelector, (),
                      (INACTIVE_COLOUR, SELECTED_COLOUR, SELECTED_EDGE_COLOUR, LINE_COLOUR, nameTextStyle,
                       sentTextStyle, cellWidth))
BOOST_DESCRIBE_STRUCT(MultiFriendSelectorOverlayView, (BaseSlotsOverlayView),
                      (bodyStyle, numberStyle, filterStyle, footerStyle, disclaimerStyle, searchFieldStyle,
                       selectAllButtonStyle, searchArea, listArea, counterArea, instructionsArea,
                       switchPosition, selectAllPosition, sendPosition, rowScale))
BOOST_DESCRIBE_STRUCT(GetSocialPanel, (),
                      (headerStyle, infoStyle, defaultButtonStyle, coinButtonStyle, panelScale, edgeMargin))

void registerSocial(rt::Core& core) {
    bindFacebookLogin(core);
    bindMergePrompt(core);
    bindInvites(core);
    bindPermissions(core);
    bindSocialPanel(core);
    addToolbarButton(
        core, {.place = ToolbarPlace::SAVE_PROGRESS,
               .text = "SAVE PROGRESS",
               .tapped =
                   [](rt::Core& core, CompatibleButton&) {
                       core.send(NotesShowSlotsOverlay::SHOW_MERGE_ACCOUNT_PROMPT_OVERLAY,
                                 MergeAccountOverlayReason::BUTTON_CLICKED);
                   },
               .isOffered = [](rt::Core& core) { return core.proxy<MobileSessionProxy>().isGuestUser(); }});
    const std::string views = "com.kelo.mobile.slots.nox.view.login::";
    addSkinnable<PermissionsRequestOverlay>(views + "PermissionsRequestOverlay");
    addSkinnable<MergeAccountPromptOverlay>(views + "MergeAccountPromptOverlay");
    addSkinnable<SaveProgressBenefitRow>(views + "SaveProgressBenefitRow");
    addSkinnable<GetSocialPanel>("com.kelo.mobile.slots.nox.view.social::GetSocialPanel");
    addSkinnable<MultiFriendSelectorOverlayView>(
        "com.kelo.mobile.slots.nox.view.friendselector::MultiFriendSelectorOverlayView");
    addSkinnable<SingleItemFriendSelector>(
        "com.kelo.mobile.slots.nox.view.component.list.renderer::SingleItemFriendSelector");
}

}  // namespace kelo
