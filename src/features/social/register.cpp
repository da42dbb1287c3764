#include "features/social/Register.hpp"
#include "features/social/FacebookLogin.hpp"
#include "features/social/MergePrompt.hpp"
#include "features/social/Permissions.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(PermissionsRequestOverlay, (SimpleMessageOverlay), (suppressFont))
BOOST_DESCRIBE_STRUCT(MergeAccountPromptOverlay, (BaseSlotsOverlayView),
                      (btnFacebookLoginFont, topTitleFont, topSecondLineTitleFont, btnPromptFont,
                       tfNegativeFont, tfContinueGuestFont, tfLearnMoreFont, fbLoginBtn, emailLoginBtn,
                       panelYPos, topTitleYOffset, bottomTitleYOffset, connectYPos, connectYPosBelowRows,
                       infoPanelsYPos))
BOOST_DESCRIBE_STRUCT(SaveProgressBenefitRow, (), (titleFont, descriptionFont, cardWidth))

void registerSocial(rt::Core& core) {
    bindFacebookLogin(core);
    bindMergePrompt(core);
    bindPermissions(core);
    const std::string views = "com.kelo.mobile.slots.nox.view.login::";
    addSkinnable<PermissionsRequestOverlay>(views + "PermissionsRequestOverlay");
    addSkinnable<MergeAccountPromptOverlay>(views + "MergeAccountPromptOverlay");
    addSkinnable<SaveProgressBenefitRow>(views + "SaveProgressBenefitRow");
}

}  // namespace kelo
