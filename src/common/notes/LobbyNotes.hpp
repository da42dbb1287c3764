#pragma once
#include <optional>

#include "runtime/core/Notification.hpp"
#include "runtime/object/Object.hpp"
#include "runtime/value/Value.hpp"

// Notifications about the lobby, its slots and their downloads.
//
// A notification is matched by its text. Some texts differ from their constant's name; leave them as they are.
// "Never sent" marks those that have a command, but that nothing in the app sends.

namespace rt {
class Node;
}  // namespace rt

namespace kelo {

using rt::Note;
using rt::Ref;

class ActiveSlot;
class ILobbyItemModel;
class IMobileSlotModel;
class Q9Error;
struct ShowTutorialVO;

// A machine whose download has failed, and why.
struct SlotLoadFailure {
    Ref<IMobileSlotModel> slot;
    Ref<Q9Error> error;
    bool isAwaited;  // by the player
};

struct NotesLobby {
    static constexpr Note<> LOBBY_ICONS_UPDATED{"NotesGameState::LOBBY_ICONS_UPDATED"};
    static constexpr Note<> INIT_LOBBY_ICON_ASSET_MANAGER{"NotesLobby::UPLOAD_CACHED_ICONS_TO_GPU"};
    static constexpr Note<> DISPOSE_LOBBY_ICONS{"NotesLobby::UNLOAD_LOBBY_ICONS"};
    static constexpr Note<> PAUSE_LOBBY_ICON_PROCESSING{"NotesLobby::PAUSE_LOBBY_IMAGE_PROCESSING"};
    static constexpr Note<> RESUME_LOBBY_ICON_PROCESSING{"NotesLobby::RESUME_LOBBY_IMAGE_PROCESSING"};
    static constexpr Note<Ref<ILobbyItemModel>> SLOT_ICON_SELECTED{"NotesLobby::SLOT_ICON_SELECTED"};
    static constexpr Note<Ref<ILobbyItemModel>> REDRAW_LOBBY_ICON{"NotesLobby::REDRAW_LOBBY_ICON"};
    static constexpr Note<Ref<IMobileSlotModel>> ADD_TEXTURE_TO_LOBBY_ICON{
        "NotesLobby::ADD_TEXTURE_TO_LOBBY_ICON"};
    static constexpr Note<Ref<ILobbyItemModel>> REMOVE_CORRUPT_ICON{"NotesLobby::REMOVE_CORRUPT_ICON"};
    static constexpr Note<> ENOUGH_LOBBY_ICONS_LOADED_TO_SHOW{
        "NotesLobby::ENOUGH_LOBBY_ICONS_LOADED_TO_SHOW"};
    static constexpr Note<> REBUILD_LOBBY_ICONS{"NotesLobby::REBUILD_LOBBY_ICONS"};
    // never sent
    static constexpr Note<Ref<IMobileSlotModel>> RESTART_FAILED_SLOT_LOAD{
        "NotesLobby::RESTART_FAILED_SLOT_LOAD"};
    static constexpr Note<> LOAD_LOBBY_SOUNDS{"NotesLobby::LOAD_LOBBY_SOUNDS"};
    static constexpr Note<> LOAD_LOBBY_SOUNDS_COMPLETE{"NotesLobby::LOAD_LOBBY_SOUNDS_COMPLETE"};
    static constexpr Note<> DISPOSE_LOBBY_SOUNDS{"NotesLobby::DISPOSE_LOBBY_SOUNDS"};
};

struct NotesLobbyView {
    static constexpr Note<> RESET_LOBBY_VIEW_POSITION{"NotesLobbyView::RESET_LOBBY_VIEW_POSITION"};
    static constexpr Note<> LOBBY_SCROLLED{"NotesLobbyView::LOBBY_SCROLLED"};
    static constexpr Note<> LOBBY_RESET{"NotesLobbyView::LOBBY_RESET"};
    static constexpr Note<> BUILD_VIEW_START{"NotesLobbyView::BUILD_VIEW_START"};
    static constexpr Note<> BUILD_VIEW_END{"NotesLobbyView::BUILD_VIEW_END"};
};

struct NotesMetaData {
    static constexpr Note<> LOAD_METADATA_SERVICE{"NotesMetaData::LOAD_METADATA_SERVICE"};
    static constexpr Note<> PROCESS_UPDATED_METADATA{"NotesMetaData::HANDLE_METADATA_UPDATED"};
};

struct NotesSlots {
    static constexpr Note<> PROCESS_SLOT_MODELS{"NotesSlots::PROCESS_SLOT_MODELS"};  // never sent
    static constexpr Note<> STASH_BIG_WIN_ACHIEVED{"NotesSlots::STASH_BIG_WIN_ACHIEVED"};
    static constexpr Note<> NOT_ENOUGH_COINS_FOR_LAST_SPIN{"NotesGameState::NOT_ENOUGH_COINS_FOR_LAST_SPIN"};
    static constexpr Note<Ref<IMobileSlotModel>> START_PLAYING_SLOT{"NotesGames::START_PLAYING_SLOT"};
    static constexpr Note<Ref<IMobileSlotModel>> DOWNLOAD_SLOT{"NotesGames::DOWNLOAD_SLOT"};
    static constexpr Note<Ref<IMobileSlotModel>> DOWNLOAD_SLOT_AND_REBUILD_ICONS{
        "NotesGames::DOWNLOAD_SLOT_AND_REBUILD_ICONS"};
    static constexpr Note<Ref<IMobileSlotModel>> DELETE_SLOT_FROM_CACHE{"NotesGames::DELETE_SLOT_FROM_CACHE"};
    static constexpr Note<Ref<IMobileSlotModel>> ACTIVE_SLOT_LOAD_STARTED{
        "NotesGames::ACTIVE_SLOT_LOAD_STARTED"};
    static constexpr Note<int> ACTIVE_SLOT_LOAD_PROGRESS{"NotesGames::ACTIVE_SLOT_LOAD_PROGRESS"};
    static constexpr Note<std::optional<Ref<Q9Error>>> ACTIVE_SLOT_LOAD_ERROR{
        "NotesGames::ACTIVE_SLOT_LOAD_ERROR"};
    static constexpr Note<Ref<ActiveSlot>> ACTIVE_SLOT_LOAD_COMPLETE{"NotesGames::ACTIVE_SLOT_LOAD_COMPLETE"};
    static constexpr Note<Ref<rt::Node>> ACTIVE_SLOT_INITIALISED{"NotesGames::ACTIVE_SLOT_INITIALISED"};
    static constexpr Note<Ref<ActiveSlot>> SLOT_PERFORMED_HANDSHAKE{"NotesGames::SLOT_PERFORMED_HANDSHAKE"};
    // These two are carried out after a delay. Without one in the body it is long enough to read a message.
    static constexpr Note<std::optional<rt::Ms>> UPDATE_SLOT_COIN_SIZES{"NotesGames::UPDATE_SLOT_COIN_SIZES"};
    static constexpr Note<std::optional<rt::Ms>> RESET_SLOT{"NotesGames::RESET_SLOT"};
    static constexpr Note<> DISPOSE_ACTIVE_SLOT{"NotesGames::DISPOSE_ACTIVE_SLOT"};
    static constexpr Note<Ref<IMobileSlotModel>> DOWNLOAD_SLOT_PROGRESS{"NotesGames::SLOT_LOAD_PROGRESS"};
    static constexpr Note<Ref<IMobileSlotModel>> DOWNLOAD_SLOT_COMPLETE{"NotesGames::SLOT_LOAD_COMPLETE"};
    static constexpr Note<SlotLoadFailure> DOWNLOAD_SLOT_ERROR{"NotesGames::SLOT_LOAD_ERROR"};
    static constexpr Note<Ref<IMobileSlotModel>> CANCEL_SLOT_DOWNLOAD{"NotesGames::CANCEL_SLOT_LOAD"};
    static constexpr Note<> ACTIVE_SLOT_UNLOADED{"NotesGames::SLOT_UNLOADED"};
};

struct NotesTessel {
    static constexpr Note<Ref<IMobileSlotModel>> START_PLAYING_SLOT{"NotesTessel::ON_ICON_CLICK"};
    static constexpr Note<> GAME_READY{"NotesTessel::GAME_READY"};
    static constexpr Note<> RESETTING_GAME{"NotesTessel::RESETTING_GAME"};
};

struct NotesSlotSocialRequests {
    static constexpr Note<rt::Value> GET_FRIENDS{"NotesSlotSocialRequests::GET_FRIENDS"};
    static constexpr Note<rt::Value> GET_FRIENDS_BY_ID{"NotesSlotSocialRequests::GET_FRIENDS_BY_ID"};
    static constexpr Note<rt::Value> SEND_COINS{"NotesSlotSocialRequests::SEND_COINS"};
    static constexpr Note<rt::Value> SEND_OPEN_GIFT{"NotesSlotSocialRequests::SEND_OPEN_GIFT"};
};

struct NotesTutorial {
    static constexpr Note<ShowTutorialVO> SHOW_TUTORIAL_ARROW{"NotesTutorial::SHOW_TUTORIAL_ARROW"};
};

}  // namespace kelo
