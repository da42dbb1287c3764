#pragma once
#include <optional>
#include <string>
#include <vector>

#include "runtime/core/Notification.hpp"
#include "runtime/object/Object.hpp"
#include "runtime/value/Value.hpp"

// Notifications about friends, gifts and leaderboards, and those that report events to analytics services.
//
// A notification is matched by its text. Some texts differ from their constant's name; leave them as they are.
// "Never sent" marks those that have a command, but that nothing in the app sends.

namespace kelo {

using rt::Note;
using rt::Ref;

struct PlayerLevelProgressModel;
class Q9Error;

using FriendIds = std::optional<std::vector<std::string>>;  // none: all friends

struct NotesDirectGifts {
    static constexpr Note<std::any> SEND_GIFT_REQUESTS{"NotesSocial::SEND_GIFT_REQUESTS"};
    static constexpr Note<std::any> SEND_GIFT_REQUESTS_FAILED{"NotesDirectGifts::SEND_GIFT_REQUESTS_FAILED"};
    // Sent after each request dialog, with a map of its "batchNumber" (from 1) and the "totalBatches".
    static constexpr Note<rt::Value> SEND_GIFT_BATCH_COMPLETE{"NotesDirectGifts::SEND_GIFT_BATCH_COMPLETE"};
    static constexpr Note<std::any> CLAIM_COIN_GIFTS_COMPLETE{"NotesDirectGifts::CLAIM_COIN_GIFTS_COMPLETE"};
    static constexpr Note<Ref<Q9Error>> CLAIM_COIN_GIFTS_FAILED{"NotesDirectGifts::CLAIM_COIN_GIFTS_FAILED"};
    static constexpr Note<> CLAIM_COIN_GIFTS{"NotesDirectGifts::CLAIM_COIN_GIFTS"};
    static constexpr Note<std::any> SEND_COIN_GIFTS_COMPLETE{"NotesDirectGifts::SEND_COIN_GIFTS_COMPLETE"};
    static constexpr Note<> SEND_COIN_GIFTS_CANCELED{"NotesDirectGifts::SEND_COIN_GIFTS_CANCELED"};
    // never sent
    static constexpr Note<rt::Value> SAVE_COIN_GIFT_EXPLOIT_HISTORY{
        "NotesDirectGifts::SAVE_COIN_GIFT_EXPLOIT_HISTORY"};
};

struct NotesSocial {
    static constexpr Note<> SHARE_COINS_VIA_FRIEND_SELECTOR{"NotesSocial::SHARE_COINS_WITH_FRIENDS"};
    static constexpr Note<std::any> SHARE_COINS_VIA_PRE_SELECTED_FRIEND_SELECTOR{
        "NotesSocial::SHARE_COINS_VIA_PRE_SELECTED_FRIEND_SELECTOR"};
    // These two send coins without a friend selector. Never sent: the app has no button for them.
    static constexpr Note<std::any> SHARE_COINS_DIRECT{"NotesSocial::SHARE_COINS_DIRECT"};
    static constexpr Note<> SHARE_COINS_RANDOM_FRIENDS{"NotesSocial::SEND_COINS_RANDOM_FRIENDS"};
    static constexpr Note<std::any> PUBLISH_ACHIEVEMENT{"NotesSocial::PUBLISH_ACHIEVEMENT"};
    static constexpr Note<PlayerLevelProgressModel> PUBLISH_LEVEL_UP{"NotesSocial::PUBLISH_LEVEL_UP"};
    static constexpr Note<double> PUBLISH_DAILY_SPIN_RESULTS{
        "NotesSocial::PUBLISH_DAILY_SPIN_RESULTS"};  // the coins that the player has won
    static constexpr Note<FriendIds> INVITE_FRIENDS{"NotesSocial::INVITE_FRIENDS"};
    static constexpr Note<FriendIds> INVITE_FRIENDS_COMPLETE{"NotesSocial::INVITE_FRIENDS_COMPLETE"};
    static constexpr Note<> ASK_FOR_COINS{"NotesSocial::ASK_FOR_COINS"};
    static constexpr Note<> CLOSE_GET_SOCIAL_PANEL{"NotesSocial::CLOSE_GET_SOCIAL_PANEL"};
    static constexpr Note<> GET_SOCIAL_PANEL_CLOSED{"NotesSocial::GET_SOCIAL_PANEL_CLOSED"};
    static constexpr Note<> RATE_APPLICATION{"NotesSocial::RATE_APPLICATION"};
};

struct NotesOpenGifts {
    // with the id of the gift
    static constexpr Note<std::string> OPEN_GIFT_PUBLISHED{"NotesOpenGifts::OPEN_GIFT_PUBLISHED"};
};

struct NotesInvites {
    static constexpr Note<std::any> SEND_INVITE_SOCIAL_REQUESTS{"NotesInvites::SEND_INVITE_SOCIAL_REQUESTS"};
};

struct NotesLeaderboard {
    static constexpr Note<std::any> FRIENDS_LEADERBOARD_FETCHED{
        "NotesLeaderboard::FRIENDS_LEADERBOARD_FETCHED"};
    static constexpr Note<std::any> WORLD_LEADERBOARD_FETCHED{"NotesLeaderboard::WORLD_LEADERBOARD_FETCHED"};
    static constexpr Note<> FETCH_FRIENDS_LEADERBOARD{"NotesLeaderboard::FETCH_FRIENDS_LEADERBOARD"};
    static constexpr Note<> FETCH_WORLD_LEADERBOARD{"NotesLeaderboard::FETCH_WORLD_LEADERBOARD"};
    static constexpr Note<FriendIds> INVITE_FRIEND_BUTTON_CLICKED{
        "NotesLeaderboard::INVITE_FRIEND_BUTTON_CLICKED"};
    static constexpr Note<> DISPOSE_LEADERBOARD_AVATARS{"NotesLeaderboard::DISPOSE_LEADERBOARD_AVATARS"};
    static constexpr Note<> SHOW_LEADERBOARD{"NotesLeaderboard::SHOW_LEADERBOARD"};
};

struct NotesTracking {  // for statistics; nothing in the app handles them
    static constexpr Note<std::any> VIRAL_DIRECT_GIFTS_SENT{"NotesTracking::VIRAL_DIRECT_GIFTS_SENT"};
    static constexpr Note<> VIRAL_DIRECT_GIFTS_CANCELLED{"NotesTracking::VIRAL_DIRECT_GIFTS_CANCELLED"};
    static constexpr Note<std::any> VIRAL_INVITES_SENT{"NotesTracking::VIRAL_INVITES_SENT"};
    static constexpr Note<> VIRAL_INVITES_CANCELLED{"NotesTracking::VIRAL_INVITES_CANCELLED"};
    static constexpr Note<unsigned> GIFT_COINS_TO_FRIENDS{"NotesTracking::GIFT_COINS_TO_FRIENDS"};
    static constexpr Note<> GIFT_COINS_TO_FRIENDS_CANCELLED{"NotesTracking::GIFT_COINS_TO_FRIENDS_CANCELLED"};
    static constexpr Note<std::any> COIN_OPEN_GIFT_CLAIMED{"NotesTracking::COIN_OPEN_GIFT_CLAIMED"};
    static constexpr Note<std::string> SLOT_OPEN_GIFT_CLAIMED{"NotesTracking::SLOT_OPEN_GIFT_CLAIMED"};
};

struct NotesTune {
    static constexpr Note<> TRACK_ADVERTISING_SHARE{"NotesTune::TRACK_ADVERTISING_SHARE"};
    static constexpr Note<> TRACK_ADVERTISING_INVITE{"NotesTune::TRACK_ADVERTISING_INVITE"};
};

struct NotesKeloAnalytics {  // the body is a tracking request of common/contracts/Lobby.hpp
    static constexpr Note<Ref<rt::Object>> TRACK_ANALYTICS_EVENT{
        "NotesKeloAnalyticsTracking::TRACK_ANALYTICS_EVENT"};
};

struct NotesGoogleAnalytics {
    static constexpr Note<std::optional<std::string>> TRACK_SCREEN_VIEW{
        "NotesGoogleAnalytics::TRACK_SCREEN_VIEW"};
};

}  // namespace kelo
