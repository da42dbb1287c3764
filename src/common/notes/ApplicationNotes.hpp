#pragma once
#include <cstdint>
#include <exception>
#include <string>

#include "runtime/core/Notification.hpp"
#include "runtime/object/Object.hpp"

// Notifications about the app itself: its start, its screens and its debug tools.
//
// A notification is matched by its text. Some texts differ from their constant's name; leave them as they are.
// "Never sent" marks those that have a command, but that nothing in the app sends.

namespace rt {
class Assets;
struct Event;
}  // namespace rt

namespace kelo {

using rt::Note;
using rt::Ref;

class GpuApplicationView;
struct GameProgressEventResult;
class IControlMessage;
struct LevelUpModel;
struct PlayerLevelProgressModel;
struct PlayerProfile;
class Q9Error;
enum class BootstrapState;
enum class GameState;
enum class LoginPlatformType;
enum class PurchaseState;
enum class StartupItem;

struct NotesApplication {
    static constexpr Note<> EXIT{"NotesApplication::EXIT"};
    static constexpr Note<> APPLICATION_EXITING{"NotesApplication::APPLICATION_EXITING"};
    static constexpr Note<> APPLICATION_ACTIVATED{"NotesApplication::APPLICATION_ACTIVATED"};
    static constexpr Note<> ACTIVATE{"NotesApplication::ACTIVATE"};
    static constexpr Note<> ACTIVATE_AND_SYNC{"NotesApplication::ACTIVATE_AND_SYNC"};
    static constexpr Note<> CHECK_FOR_LAUNCH_INFO{"NotesApplication::CHECK_FOR_LAUNCH_INFO"};
    static constexpr Note<> APPLICATION_DEACTIVATED{"NotesApplication::APPLICATION_DEACTIVATED"};
    static constexpr Note<> DEACTIVATE{"NotesApplication::DEACTIVATE"};
    static constexpr Note<std::string> NAVIGATE_TO_PATH{"NotesApplication::NAVIGATE_TO_PATH"};
    static constexpr Note<> START_UP{"NotesApplication::START_UP"};
    static constexpr Note<> START_CORE_UP{"NotesApplication::START_CORE_UP"};
    static constexpr Note<Ref<Q9Error>> FATAL_ERROR{"NotesApplication::FATAL_ERROR"};
    static constexpr Note<std::any> NON_FATAL_ERROR{"NotesApplication::NON_FATAL_ERROR"};
    static constexpr Note<std::exception_ptr> UNCAUGHT_ERROR{"NotesApplication::UNCAUGHT_ERROR"};
    static constexpr Note<std::exception_ptr> UNCAUGHT_ERROR_FROM_SLOT{
        "NotesApplication::UNCAUGHT_ERROR_FROM_SLOT"};
    static constexpr Note<> ENABLE_APPLICATION_INTERACTION{
        "NotesApplication::ENABLE_APPLICATION_INTERACTION"};
    static constexpr Note<> DISABLE_APPLICATION_INTERACTION{
        "NotesApplication::DISABLE_APPLICATION_INTERACTION"};
    static constexpr Note<> RESET_SESSION{"NotesApplication::RESET_SESSION"};  // never sent
    static constexpr Note<> BOOTSTRAP_APPLICATION{"NotesApplication::BOOTSTRAP_APPLICATION"};
    static constexpr Note<> BOOTSTRAP_COMPLETE{"NotesApplication::BOOTSTRAP_COMPLETE"};
    static constexpr Note<BootstrapState> BOOTSTRAP_STATE_CHANGED{
        "NotesApplication::BOOTSTRAP_STATE_CHANGED"};
    static constexpr Note<PurchaseState> PURCHASE_STATE_CHANGED{"NotesApplication::PURCHASE_STATE_CHANGED"};
    static constexpr Note<Ref<PlayerProfile>> PLAYER_PROFILE_LOADED{
        "NotesApplication::PLAYER_PROFILE_LOADED"};
    static constexpr Note<> DAILY_ACTIVE_USER{"NotesApplication::DAILY_ACTIVE_USER"};
    static constexpr Note<> CHECK_FOR_AUTO_LOGIN{"NotesApplication::CHECK_FOR_AUTO_LOGIN"};
    static constexpr Note<Ref<rt::Event>> ANDROID_BACK_BUTTON_TOUCHED{
        "NotesApplication::ANDROID_BACK_BUTTON_TOUCHED"};
    static constexpr Note<> GO_TO_APP_STORE{"NotesApplication::GO_TO_APP_STORE"};
    static constexpr Note<Ref<IControlMessage>> EXECUTE_MOTD_CLICK_NOTIFICATION{
        "NotesApplication::EXECUTE_MOTD_CLICK_NOTIFICATION"};
    static constexpr Note<> STOP_APP_VERSION_POLLING{"NotesApplication::STOP_APP_VERSION_POLLING"};
    static constexpr Note<> CHECK_IMMERSIVE_MODE_STATUS{"NotesApplication::CHECK_IMMERSIVE_MODE_STATUS"};
};

struct NotesStartup {
    static constexpr Note<> SHOW_DAILY_SPIN_OVERLAY{"NotesStartup::SHOW_DAILY_SPIN_OVERLAY"};
    static constexpr Note<> SHOW_MOTDS{"NotesStartup::SHOW_MOTDS"};
    static constexpr Note<> CHECK_FOR_MERGE_PROMPT{"NotesStartup::CHECK_FOR_MERGE_PROMPT"};
    static constexpr Note<> CHECK_PENDING_COIN_GIFTS{"NotesStartup::CHECK_PENDING_COIN_GIFTS"};
    static constexpr Note<> CHECK_CLAIM_OPEN_GIFT{"NotesStartup::CHECK_CLAIM_OPEN_GIFT"};
    static constexpr Note<> NEXT_STARTUP_ITEM{"NotesStartup::NEXT_STARTUP_ITEM"};
    // never sent
    static constexpr Note<StartupItem> REMOVE_STARTUP_ITEM{"NotesStartup::REMOVE_STARTUP_ITEM"};
};

struct NotesGpu {
    static constexpr Note<> LOAD_V2_OVERLAY_ASSETS{"NotesAssets::LOAD_V2_OVERLAY_ASSETS"};
    static constexpr Note<Ref<rt::Assets>> ASSET_MANAGER_CREATED{"NotesGpu::ASSET_MANAGER_CREATED"};
    static constexpr Note<double> ASSET_MANAGER_PROGRESS{"NotesGpu::ASSET_MANAGER_PROGRESS"};
    static constexpr Note<> ASSET_MANAGER_RESET{"NotesGpu::ASSET_MANAGER_RESET"};
    static constexpr Note<> ASSET_MANAGER_READY{"NotesGpu::ASSET_MANAGER_READY"};
    static constexpr Note<Ref<GpuApplicationView>> GPU_ROOT_CREATED{"NotesGpu::GPU_ROOT_CREATED"};
    static constexpr Note<> START_GPU{"NotesGpu::START_GPU"};
    static constexpr Note<> STOP_GPU{"NotesGpu::STOP_GPU"};
    static constexpr Note<> GPU_STARTED{"NotesGpu::GPU_STARTED"};
    static constexpr Note<> GPU_STOPPED{"NotesGpu::GPU_STOPPED"};
};

struct NotesViewState {
    static constexpr Note<GameState> SET_STATE{"NotesApplication::SET_STATE"};
    static constexpr Note<> GO_TO_LOGIN_SCREEN{"NotesViewState::GO_TO_LOGIN"};
    static constexpr Note<> GO_TO_LOBBY_SCREEN{"NotesViewState::GO_TO_LOBBY"};
    static constexpr Note<LoginPlatformType> SET_LOGIN_SCREEN_LOADING{
        "NotesViewState::SET_LOGIN_SCREEN_LOADING"};
};

struct NotesGameState {
    static constexpr Note<PlayerLevelProgressModel> LEVEL_PROGRESS_UPDATED{
        "NotesGameState::LEVEL_PROGRESS_UPDATE"};
    static constexpr Note<LevelUpModel> PLAYER_HAS_LEVELLED_UP{"NotesGameState::PLAYER_HAS_LEVELLED_UP"};
    static constexpr Note<> PLAYER_LEVEL_PROGRESS_OUT_OF_SYNC{
        "NotesGameState::PLAYER_LEVEL_PROGRESS_OUT_OF_SYNC"};
    static constexpr Note<Ref<GameProgressEventResult>> UPDATE_PLAYER_LEVEL_PROGRESS_AFTER_SPIN{
        "NotesGameState::UPDATE_PLAYER_LEVEL_PROGRESS_AFTER_SPIN"};
    static constexpr Note<bool> UPDATE_LEVEL_UP_SUPRESSION{"NotesGameState::UPDATE_LEVEL_UP_SUPRESSION"};
};

struct NotesBackground {
    static constexpr Note<std::uint32_t> UPDATE_BACKGROUND_COLOUR{
        "NotesBackground::UPDATE_BACKGROUND_COLOUR"};
    static constexpr Note<std::string> UPDATE_BACKGROUND_TILE{"NotesBackground::UPDATE_BACKGROUND_TILE"};
    static constexpr Note<std::string> UPDATE_BACKGROUND_LEFT{"NotesBackground::UPDATE_BACKGROUND_LEFT"};
    static constexpr Note<std::string> UPDATE_BACKGROUND_CENTRE{"NotesBackground::UPDATE_BACKGROUND_CENTRE"};
    static constexpr Note<std::string> UPDATE_BACKGROUND_RIGHT{"NotesBackground::UPDATE_BACKGROUND_RIGHT"};
};

struct NotesSkin {
    static constexpr Note<> CONFIGURE_SKIN_VIEW_BUILDERS{"NotesSkin::CONFIGURE_SKIN_VIEW_BUILDERS"};
};

struct NotesDebug {
    static constexpr Note<> COPY_USER_ID_TO_CLIPBOARD{"NotesDebug::COPY_USER_ID_TO_CLIPBOARD"};
};

struct NotesWebServer {
    static constexpr Note<> START_WEB_SERVER{"NotesNanoServer::START_WEB_SERVER"};  // never sent
    static constexpr Note<> STOP_WEB_SERVER{"NotesNanoServer::STOP_WEB_SERVER"};
};

}  // namespace kelo
