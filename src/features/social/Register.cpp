#include "features/Register.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/lobby/screen/Toolbar.hpp"
#include "features/social/FacebookLogin.hpp"
#include "features/social/Invites.hpp"
#include "features/social/MergePrompt.hpp"
#include "features/social/Permissions.hpp"
#include "features/social/SocialPanel.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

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
}

}  // namespace kelo
