#include "features/loading/SlotMessages.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/lobby/data/LobbyItems.hpp"
#include "shell/locale/Locale.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "texture_ids.hpp"

namespace kelo {

namespace {

void sayWhichFailed(MessageOverlay& overlay, rt::Core&, const rt::Notification& request) {
    const auto& slot = request.read<Ref<IMobileSlotModel>>();
    overlay.message.text = gettext("_errorSlotDownloadMessage", {{"slotName", slot->name()}});
}

void sayWhatNeedsAnUpdate(MessageOverlay& overlay, rt::Core&, const rt::Notification& request) {
    bool isTable = request.read<Ref<IMobileSlotModel>>()->isTableGame();
    overlay.message.text =
        gettext(isTable ? "_errorUpdateToPlayTableGameMessage" : "_errorUpdateToPlaySlotMessage");
}

void downloadWhenAllowed(MessageOverlay& overlay, rt::Core& core, const rt::Notification& request) {
    auto tile = core.proxy<LobbyIconsProxy>().getSlotItem(request.read<Ref<ILobbyItemModel>>()->id());
    if (tile) overlay.action = rt::Notification(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, tile->slot);
}

}  // namespace

void bindSlotMessages(rt::Core& core) {
    using Notes = NotesShowSlotsOverlay;
    bindMessages(
        core, {{.note = Notes::SHOW_SLOT_DOWNLOAD_ERROR.name,
                .message = {.title = "_errorSlotDownloadTitle", .icon = TextureId::POPUP_GFX_ICON_ERROR},
                .complete = sayWhichFailed,
                .position = 0},
               {.note = Notes::SHOW_UPDATE_REQUIRED_FOR_SLOT.name,
                .message = {.title = "_errorUpdateToPlaySlotTitle", .action = "_errorUpdateToPlaySlotButton"},
                .action = NotesApplication::GO_TO_APP_STORE,
                .complete = sayWhatNeedsAnUpdate},
               {.note = Notes::SHOW_DOWNLOAD_SLOT_OVERLAY.name,
                .message = {.title = "DOWNLOAD REQUIRED",
                            .text = "Are you sure you want to download this on a mobile connection?\n"
                                    "It would be quicker to download it on a WIFI connection",
                            .action = "DOWNLOAD",
                            .close = "CANCEL"},
                .complete = downloadWhenAllowed,
                .name = "DOWNLOAD_SLOT_OVERLAY"}});
}

}  // namespace kelo
