#pragma once
#include <string>
#include <vector>

#include "runtime/core/Notification.hpp"
#include "runtime/object/Object.hpp"

// Notifications that ask for a pop-up (an overlay) or a toast (a growl).
//
// A notification is matched by its text. Some texts differ from their constant's name; leave them as they are.

namespace kelo {

using rt::Note;
using rt::Ref;

class AchievementModel;
class ILobbyItemModel;
class IMobileSlotModel;
struct NonFatalErrorVO;
struct PlayerLevelProgressModel;
class PurchaseCompleteModel;
class Q9Error;
struct ShowCompOverlayVO;
enum class MergeAccountOverlayReason { NOT_ENOUGH_COINS, BUTTON_CLICKED };

struct NotesShowSlotsOverlay {
    static constexpr Note<std::any> SHOW_DAILY_SPIN_RESULT_OVERLAY{
        "NotesShowSlotsOverlay::SHOW_DAILY_SPIN_RESULT_OVERLAY"};
    static constexpr Note<std::optional<MergeAccountOverlayReason>> SHOW_MERGE_ACCOUNT_PROMPT_OVERLAY{
        "NotesOverlay::SHOW_MERGE_ACCOUNT_PROMPT_OVERLAY"};
    static constexpr Note<Ref<ILobbyItemModel>> SHOW_SLOT_LEVEL_LOCKED_OVERLAY{
        "NotesOverlay::SHOW_SLOT_LEVEL_LOCKED_OVERLAY"};
    static constexpr Note<Ref<ILobbyItemModel>> SHOW_SLOT_P2P_LOCKED_OVERLAY{
        "NotesOverlay::SHOW_SLOT_P2P_LOCKED_OVERLAY"};
    static constexpr Note<> SHOW_FACEBOOK_REQUIRED_OVERLAY{"NotesOverlay::SHOW_FACEBOOK_REQUIRED_OVERLAY"};
    static constexpr Note<Ref<ILobbyItemModel>> SHOW_DOWNLOAD_SLOT_OVERLAY{
        "NotesOverlay::SHOW_DOWNLOAD_SLOT_OVERLAY"};
    static constexpr Note<Ref<Q9Error>> SHOW_FATAL_SERVICE_ERROR_OVERLAY{
        "NotesOverlay::SHOW_FATAL_SERVICE_ERROR_OVERLAY"};
    static constexpr Note<> SHOW_GAME_SPEC_OUT_OF_DATE_OVERLAY{
        "NotesOverlay::SHOW_GAME_SPEC_OUT_OF_DATE_OVERLAY"};
    static constexpr Note<> SHOW_NO_SIGNAL_OVERLAY{"NotesOverlay::SHOW_NO_SIGNAL_OVERLAY"};
    static constexpr Note<> SHOW_APPLICATION_OUT_OF_DATE{"NotesOverlay::SHOW_APPLICATION_OUT_OF_DATE"};
    static constexpr Note<std::string> SHOW_APPLICATION_OFFLINE_OVERLAY{
        "NotesOverlay::SHOW_APPLICATION_OFFLINE_OVERLAY"};
    static constexpr Note<> SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT{
        "NotesOverlay::SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT"};
    static constexpr Note<> SHOW_LEVEL_UP_OVERLAY_SUPPRESSED_OVERLAY{
        "NotesOverlay::SHOW_LEVEL_UP_OVERLAY_SUPPRESSED_OVERLAY"};
    static constexpr Note<std::any> SHOW_ACHIEVEMENTS_OVERLAY{"NotesOverlay::SHOW_ACHIEVEMENTS_OVERLAY"};
    static constexpr Note<Ref<IMobileSlotModel>> SHOW_SLOT_DOWNLOAD_ERROR{
        "NotesOverlay::SHOW_SLOT_DOWNLOAD_ERROR"};
    static constexpr Note<> SHOW_SETTINGS_OVERLAY{"NotesOverlay::SHOW_SETTINGS_OVERLAY"};
    static constexpr Note<> SHOW_RATE_ME_OVERLAY{"NotesOverlay::SHOW_RATE_ME_OVERLAY"};
    static constexpr Note<PlayerLevelProgressModel> SHOW_PLAYER_LEVELLED_UP_OVERLAY{
        "NotesOverlay::SHOW_PLAYER_LEVELLED_UP_OVERLAY"};
    static constexpr Note<std::vector<Ref<IMobileSlotModel>>> SHOW_PLAYER_UNLOCKED_SLOT_OVERLAY{
        "NotesOverlay::SHOW_PLAYER_UNLOCKED_SLOT_OVERLAY"};
    static constexpr Note<Ref<AchievementModel>> SHOW_TROPHY_UNLOCKED_OVERLAY{
        "NotesOverlay::SHOW_TROPHY_UNLOCKED_OVERLAY"};
    static constexpr Note<std::any> SHOW_MOTD_OVERLAY{"NotesOverlay::SHOW_MOTD_OVERLAY"};
    static constexpr Note<ShowCompOverlayVO> SHOW_COMP_COINS_OVERLAY{"NotesOverlay::SHOW_COMP_COINS_OVERLAY"};
    static constexpr Note<std::any> SHOW_PERMISSIONS_REQUEST_OVERLAY{
        "NotesOverlay::SHOW_PERMISSIONS_REQUEST_OVERLAY"};
    static constexpr Note<std::any> SHOW_PUBLISH_PERMISSIONS_REQUEST_OVERLAY{
        "NotesOverlay::SHOW_PUBLISH_PERMISSIONS_REQUEST_OVERLAY"};
    static constexpr Note<ShowCompOverlayVO> SHOW_COMP_SLOT_OVERLAY{"NotesOverlay::SHOW_COMP_SLOT_OVERLAY"};
    static constexpr Note<ShowCompOverlayVO> SHOW_COMP_VIP_OVERLAY{"NotesOverlay::SHOW_COMP_VIP_OVERLAY"};
    static constexpr Note<Ref<NonFatalErrorVO>> SHOW_NON_FATAL_ERROR_OVERLAY{
        "NotesOverlay::SHOW_NON_FATAL_ERROR_OVERLAY"};
    static constexpr Note<> SHOW_NO_MORE_INVITES_OVERLAY{"NotesOverlay::SHOW_NO_MORE_INVITES_OVERLAY"};
    static constexpr Note<> SHOW_NO_INVITABLE_FRIENDS_OVERLAY{
        "NotesOverlay::SHOW_NO_INVITABLE_FRIENDS_OVERLAY"};
    static constexpr Note<> SHOW_NO_MORE_GIFTS_OVERLAY{"NotesOverlay::SHOW_NO_MORE_GIFTS_OVERLAY"};
    static constexpr Note<std::any> SHOW_INVITE_FRIEND_SELECTOR_OVERLAY{
        "NotesOverlay::SHOW_INVITE_FRIEND_SELECTOR_OVERLAY"};
    static constexpr Note<std::any> SHOW_SEND_GIFT_FRIEND_SELECTOR_OVERLAY{
        "NotesOverlay::SHOW_SEND_GIFT_FRIEND_SELECTOR_OVERLAY"};
    static constexpr Note<std::any> SHOW_COIN_GIFT_ACCEPT_OVERLAY{
        "NotesOverlay::SHOW_COIN_GIFT_ACCEPT_OVERLAY"};
    static constexpr Note<> SHOW_HOLLIN_LOGIN_OVERLAY{"NotesOverlay::SHOW_HOLLIN_LOGIN_OVERLAY"};
    static constexpr Note<std::string> SHOW_FATAL_ERROR_OVERLAY{"NotesOverlay::SHOW_FATAL_ERROR_MESSAGE"};
    static constexpr Note<Ref<IMobileSlotModel>> SHOW_UPDATE_REQUIRED_FOR_SLOT{
        "NotesOverlay::SHOW_UPDATE_NEEDED_FOR_SLOT"};
    static constexpr Note<std::any> SHOW_SLOT_PURCHASE_COMPLETE_OVERLAY{
        "NotesShowOverlay::SHOW_SLOT_PURCHASE_COMPLETE_OVERLAY"};
    static constexpr Note<> SHOW_PLUS_MODE_BOOST_BENEFITS_OVERLAY{
        "NotesShowOverlay::SHOW_PLUS_MODE_BOOST_BENEFITS_OVERLAY"};
    static constexpr Note<> SHOW_PLUS_MODE_INFO_OVERLAY{"NotesShowOverlay::SHOW_PLUS_MODE_INFO_OVERLAY"};
    static constexpr Note<> SHOW_PLUS_MODE_ENDED_OVERLAY{"NotesShowOverlay::SHOW_PLUS_MODE_ENDED_OVERLAY"};
    static constexpr Note<> SHOW_PLUS_MODE_TELL_ME_MORE_OVERLAY{
        "NotesShowOverlay::SHOW_PLUS_MODE_TELL_ME_MORE_OVERLAY"};
    static constexpr Note<> SHOW_PLUS_MODE_MULTIPLIER_REMINDER_OVERLAY{
        "NotesShowOverlay::SHOW_PLUS_MODE_MULTIPLIER_REMINDER_OVERLAY"};
    static constexpr Note<> SHOW_NEW_USER_WELCOME_OVERLAY{"NotesShowOverlay::SHOW_NEW_USER_WELCOME_OVERLAY"};
    static constexpr Note<Ref<PurchaseCompleteModel>> SHOW_PURCHASE_COMPLETE_OVERLAY{
        "NotesPayment::SHOW_PURCHASE_COMPLETE_OVERLAY"};
    static constexpr Note<> SHOW_RUNNING_OUT_OF_PLUS_MODE_OVERLAY{"SHOW_RUNNING_OUT_OF_PLUS_MODE_OVERLAY"};
};

struct NotesShowSlotsGrowl {
    static constexpr Note<Ref<AchievementModel>> SHOW_BADGE_PROGRESS_GROWL{
        "NotesGrowl::SHOW_BADGE_PROGRESS_GROWL"};
    static constexpr Note<Ref<AchievementModel>> SHOW_BADGE_UNLOCKED_GROWL{
        "NotesGrowl::SHOW_BADGE_UNLOCKED_GROWL"};
};

}  // namespace kelo
