#pragma once
#include <optional>
#include <string>
#include <vector>

#include "runtime/core/Notification.hpp"
#include "runtime/object/Object.hpp"

// Notifications about the player's coins, bonuses, VIP tier, purchases, achievements and settings.
//
// A notification is matched by its text. Some texts differ from their constant's name; leave them as they are.
// "Never sent" marks those that have a command, but that nothing in the app sends.

namespace kelo {

using rt::Note;
using rt::Ref;

class AchievementModel;
class AchievementsMap;
struct CoinToBalanceAnimationModel;
struct CollectionAnimationVO;
class IMobileSlotModel;
class IPurchasableItem;
class IPurchaseResponse;
class PaymentsClosedModel;
class PurchaseCompleteModel;
class ServiceDelegate;
struct UpdateBalanceAfterDelayVO;
class VipOverlayVO;
class VipProfile;

enum class PaymentsOpener { DEFAULT, NOT_ENOUGH_COINS, PAYMENT_COMPLETE, COLLECT_BONUS, PLUS };

// The player's coins, in hundredths of a coin. BalanceProxy (model/player/Balance.hpp) keeps them.
// BALANCE_UPDATED announces each change, and BalanceView (features/profile/BalanceView.hpp) shows it.
struct NotesBalance {
    static constexpr Note<> FETCH_BALANCE{"NotesBalance::GET_BALANCE"};  // never sent
    static constexpr Note<double> BALANCE_FETCHED{"NotesBalance::BALANCE_RETRIEVED"};
    static constexpr Note<double> UPDATE_BALANCE{"NotesBalance::UPDATE_BALANCE"};                // never sent
    static constexpr Note<double> ADD_TO_BALANCE{"NotesBalance::ADD_TO_BALANCE"};                // never sent
    static constexpr Note<double> SUBTRACT_FROM_BALANCE{"NotesBalance::SUBTRACT_FROM_BALANCE"};  // never sent
    static constexpr Note<double> BALANCE_UPDATED{"NotesBalance::BALANCE_UPDATED"};
    // never sent
    static constexpr Note<UpdateBalanceAfterDelayVO> AWARD_PLAYER_BALANCE_AFTER_DELAY{
        "NotesBalance::AWARD_PLAYER_BALANCE_AFTER_DELAY"};
    static constexpr Note<> GET_BALANCE_FROM_SERVER{"NotesBalance::GET_BALANCE_FROM_SERVER"};
};

struct NotesBonus {
    static constexpr Note<std::string> COLLECT_BONUS{"NotesBonus::COLLECT_BONUS"};
    static constexpr Note<Ref<ServiceDelegate>> REQUEST_ALLOCATION_RESPONSE{
        "NotesBonus::REQUEST_ALLOCATION_RESPONSE"};
    static constexpr Note<Ref<ServiceDelegate>> REQUEST_ALLOCATION_ERROR{
        "NotesBonus::REQUEST_ALLOCATION_ERROR"};
    static constexpr Note<CollectionAnimationVO> DO_COLLECTION_ANIMATION{
        "NotesBonus::DO_COLLECTION_ANIMATION"};
    static constexpr Note<double> BONUS_COINS_AWARDED{"NotesBonus::BONUS_COINS_AWARDED"};
    static constexpr Note<> UPDATE_ALLOCATION_DETAILS{"NotesBonus::UPDATE_ALLOCATION_DETAILS"};  // never sent
    static constexpr Note<> UPDATE_ALLOCATION_COUNTER{"NotesBonus::UPDATE_ALLOCATION_COUNTER"};
    static constexpr Note<> SCHEDULE_BONUS_COLLECTION_REMINDER{
        "NotesBonus::SCHEDULE_BONUS_COLLECTION_REMINDER"};
};

struct NotesAnimation {
    static constexpr Note<CoinToBalanceAnimationModel> DO_COINS_TO_BALANCE{
        "NotesAnimation::DO_COINS_TO_BALANCE"};
};

struct NotesVip {
    static constexpr Note<std::optional<Ref<VipOverlayVO>>> SHOW_VIP_OVERLAY{"NotesVIP::SHOW_VIP_OVERLAY"};
    static constexpr Note<Ref<VipProfile>> PLAYER_NEW_VIP_TIER{"NotesVIP::PLAYER_NEW_VIP_TIER"};
    static constexpr Note<> LOAD_VIP_DATA{"NotesVIP::LOAD_VIP_DATA"};
    static constexpr Note<> UPDATE_VIP_TIER_VIEWS{"NotesVIP::UPDATE_VIP_TIER_VIEWS"};
    static constexpr Note<> SHOW_VIP_WELCOME_SCREEN_OVERLAY{"NotesVIP::SHOW_VIP_WELCOME_SCREEN_OVERLAY"};
};

struct NotesPlusMode {
    static constexpr Note<Ref<VipProfile>> PLUS_MODE_ENABLED{"PLUS_MODE_ENABLED"};
    static constexpr Note<Ref<VipProfile>> PLUS_MODE_DISABLED{"PLUS_MODE_DISABLED"};
    static constexpr Note<std::string> PLUS_MODE_TIMER_UPDATE{"PLUS_MODE_TIMER_UPDATE"};
    static constexpr Note<> SHOW_PLUS_MODE_STANDARD_GROWL{"SHOW_PLUS_MODE_STANDARD_GROWL"};
    static constexpr Note<std::any> TRIGGER_PLUS_POPUP{"TRIGGER_PLUS_POPUP"};
    static constexpr Note<> CHECK_STARTUP_DAYS_REMAINING{"CHECK_STARTUP_DAYS_REMAINING"};  // never sent
    static constexpr Note<> SHOW_PLUS_MODE_FIVE_MINS_REMAINING_GROWL{
        "SHOW_PLUS_MODE_FIVE_MINS_REMAINING_GROWL"};
    static constexpr Note<> REMOVE_PLUS_MODE_GROWLS{"REMOVE_PLUS_MODE_GROWLS"};
    static constexpr Note<> PLUS_MODE_GROWL_REMOVED{"NotesGrowl::REMOVE_PLUS_MODE_GROWL_TO_DISPLAYLIST"};
};

struct NotesPayment {
    static constexpr Note<Ref<IPurchasableItem>> PAYMENT_CANCELLED{"NotsPayment::PAYMENT_CANCELLED"};
    static constexpr Note<Ref<IPurchaseResponse>> PAYMENT_ERROR{"NotsPayment::PAYMENT_ERROR"};
    static constexpr Note<std::optional<PaymentsOpener>> OPEN_PAYMENT_OFFERS{
        "NotesPayment::OPEN_PAYMENT_OFFERS"};
    static constexpr Note<Ref<PaymentsClosedModel>> PAYMENT_OFFERS_CLOSED{
        "NotesPayment::PAYMENT_OFFERS_CLOSED"};
    static constexpr Note<Ref<IPurchasableItem>> MAKE_PAYMENT{"NotesPayment::MAKE_PAYMENT"};
    static constexpr Note<Ref<IPurchasableItem>> PAYMENT_PROCESSING{"NotesPayment::PAYMENT_PROCESSING"};
    static constexpr Note<Ref<IPurchaseResponse>> PAYMENT_COMPLETE{"NotesPayment::PAYMENT_COMPLETE"};
    static constexpr Note<Ref<PurchaseCompleteModel>> SYNC_AFTER_PURCHASES_PROCESSED{
        "NotesPayment::SYNC_AFTER_PURCHASES_PROCESSED"};
    static constexpr Note<Ref<IMobileSlotModel>> PAY_TO_UNLOCK_GAME{"NotesPayment::PAY_TO_UNLOCK_GAME"};
    static constexpr Note<> CLOSE_PAYMENT_OFFERS{"NotesPayment::CLOSE_PAYMENT_OFFERS"};
    static constexpr Note<> REFRESH_PAYMENT_OFFERS{"NotesPayment::REFRESH_PAYMENT_OFFERS"};
    static constexpr Note<> REFRESHING_PAYMENT_OFFERS{"NotesPayment::REFRESHING_PAYMENT_OFFERS"};
    static constexpr Note<> REFRESHING_PAYMENT_OFFERS_COMPLETE{
        "NotesPayment::REFRESHING_PAYMENT_OFFERS_COMPLETE"};
};

struct NotesAchievements {
    static constexpr Note<Ref<AchievementsMap>> ACHIEVEMENTS_UPDATED{
        "NotesAchievements::ACHIEVEMENTS_UPDATED"};
    static constexpr Note<std::vector<int>> UPDATE_ACHIEVEMENTS{
        "NotesAchievements::UPDATE_ACHIEVEMENTS"};  // the server's count for each achievement, by its index
    static constexpr Note<std::vector<Ref<AchievementModel>>> NEW_ACHIEVEMENTS_PROGRESS{
        "NotesAchievements::NEW_ACHIEVEMENTS_PROGRESS"};
    static constexpr Note<std::vector<Ref<AchievementModel>>> NEW_ACHIEVEMENTS_UNLOCKED{
        "NotesAchievements::NEW_ACHIEVEMENTS_UNLOCKED"};
};

// Hides a game that runs in a web view, and shows it again. The app never sends these two: its own pop-ups
// hide the game anyway. They are for a payment page that would lie above it.
struct NotesGlass {
    static constexpr Note<> ENABLE_PAYMENTS_GLASS{"NotesGlass::ENABLE_PAYMENTS_GLASS"};
    static constexpr Note<> DISABLE_PAYMENTS_GLASS{"NotesGlass::DISABLE_PAYMENTS_GLASS"};
};

struct NotesSettings {
    static constexpr Note<> SEND_APP_BY_EMAIL{"NotesSettings::SEND_APP_BY_MAIL"};
    static constexpr Note<bool> ON_SOUND_TOGGLED{"NotesSettings::ON_SOUND_TOGGLED"};
    static constexpr Note<> TOGGLE_SOUND{"NotesSettings::TOGGLE_SOUND"};
    static constexpr Note<> OPEN_QUESTION_FORM{"NotesSettings::OPEN_QUESTION_FORM"};
    static constexpr Note<> FETCH_VERSION_DETAILS{"NotesSettings::FETCH_VERSION_DETAILS"};
    static constexpr Note<std::string> ON_VERSION_DETAILS_FETCHED{
        "NotesSettings::ON_VERSION_DETAILS_FETCHED"};
    static constexpr Note<> OPEN_TERMS_AND_CONDITIONS{"NotesSettings::OPEN_TERMS_AND_CONDITIONS"};
};

namespace notifications {
struct NotesSound {
    static constexpr Note<std::string> PLAY_SFX_SOUND{"NotesSound::PLAY_SFX_SOUND"};
    static constexpr Note<std::string> PLAY_BG_MUSIC_SOUND{"NotesSound::PLAY_BG_MUSIC_SOUND"};
    static constexpr Note<> BG_MUSIC_LOAD_COMPLETE{"NotesSound::BG_MUSIC_LOAD_COMPLETE"};
};
}  // namespace notifications

}  // namespace kelo
