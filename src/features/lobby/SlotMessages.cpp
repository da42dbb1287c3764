#include "features/lobby/SlotMessages.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "model/locale/Locale.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "texture_ids.hpp"

namespace kelo {

namespace {

void sayWhichFailed(MessageRow& row, rt::Core&, const rt::Notification& request) {
    const auto& slot = request.read<Ref<IMobileSlotModel>>();
    row.message.text = gettext("_errorSlotDownloadMessage", {{"slotName", slot->name()}});
    row.name = "downloadError" + slot->id();
}

void sayWhatNeedsAnUpdate(MessageRow& row, rt::Core&, const rt::Notification& request) {
    bool isTable = request.read<Ref<IMobileSlotModel>>()->isTableGame();
    row.message.text =
        gettext(isTable ? "_errorUpdateToPlayTableGameMessage" : "_errorUpdateToPlaySlotMessage");
}

}  // namespace

void bindSlotMessages(rt::Core& core) {
    using Notes = NotesShowSlotsOverlay;
    bindMessages(
        core, {{.note = Notes::SHOW_SLOT_DOWNLOAD_ERROR.name,
                .message = {.title = "_errorSlotDownloadTitle", .icon = TextureId::POPUP_GFX_ICON_INFO},
                .complete = sayWhichFailed,
                .position = 0},
               {.note = Notes::SHOW_UPDATE_REQUIRED_FOR_SLOT.name,
                .message = {.title = "_errorUpdateToPlaySlotTitle", .action = "_errorUpdateToPlaySlotButton"},
                .action = NotesApplication::GO_TO_APP_STORE,
                .complete = sayWhatNeedsAnUpdate}});
}

}  // namespace kelo
