/*
 * Declares the records exchanged with the lobby service as plain data, without any logic. Most
 * requests extend BaseRequest and the results extend BaseResponse, while records nested inside
 * them extend rt::Object and are held through Ref or List. The field names double as the names in
 * the descriptors of Lobby.cpp, so adding, renaming or removing a field means changing both
 * places. describeLobbyContracts has to run before the runtime can know these types.
 */
#pragma once
#include "common/contracts/Envelope.hpp"
#include "runtime/record/Record.hpp"

// The lobby service: the profile, leaderboards, cookies, gifts and tracking. Names are the server's own.

namespace kelo {

// Plain int, unsigned and bool fields get an initialiser because they would otherwise hold an
// indeterminate value until something fills them in. Keep to this when adding one. Achievements
// holds generic values while PlayerAchievements holds integers, so the two lists are not
// interchangeable.
struct PlayerProfile : rt::Object {
    String CorvaneProfileId, Platform, Application, PlatformProfileId;
    unsigned Level = 0;
    String ThirdPartyId;
    Date Created, LastAccessed;
    List<Value> Achievements;
    List<int> PlayerAchievements;
    Real AllTimeScore, MonthlyScore;
    int ScoreMonthId = 0;
    Real WeeklyScore;
    int ScoreWeekId = 0;
    Real Balance;
    String Custom, FirstName, ImageUrl, Email;
    Real NumberOfDeposits, TotalDepositUSD;
    Date LastDeposit, LastGameDeposit;
    int UtcTimeOffset = 0;
    Real NumberOfGameDeposits, TotalGameDepositUSD;
    String MobileDevice, EmailSubscriptionStatus, AffiliateId;
    int NumberOfSessions = 0;
    String CurrentSessionId;
    Date CurrentSessionLastAccessed;
    int GamerStatus = 0;
    String AdId;
    bool HasComps = false;
    unsigned FirstPurchaseLevel = 0;
    Date FirstPurchaseDate;
    List<Value> DeviceTokens;
    bool NoFbPublishActions = false;
};

struct PlayerProfileResult : BaseResponse {
    Ref<PlayerProfile> Profile;
    Date Now;
};

// Repeats four fields of PlayerProfile. A bool has no unset state, so a request in which nobody
// sets NoFbPublishActions holds false, whatever the profile says.
struct UpdatePlayerProfileRequest : BaseRequest {
    String FirstName, ImageUrl, Email;
    bool NoFbPublishActions = false;
};

struct Leader : rt::Object {
    String CorvaneProfileId, PlatformUserId, PlatformName;
    int Rank = 0;
    Real Score;
    String FirstName, ImageUrl;
    List<Value> Achievements;
    List<int> PlayerAchievements;
    String Custom;
    unsigned Level = 0;
};

struct GetLeaderBoardResult : BaseResponse {
    List<Leader> Leaders;
};

struct LeaderboardPeriodRequest : BaseRequest {
    String Period;
};

struct LeaderboardPeriodPagedRequest : BaseRequest {
    String Period;
    int Index = 0, Count = 0;
};

struct LeaderboardFriendsPeriodRequest : BaseRequest {
    String Period;
    List<String> FriendIds;
};

// Extends the paged request and not LeaderboardFriendsPeriodRequest, so FriendIds is declared in
// both and a change to its type has to be made twice.
struct LeaderboardFriendsPeriodPagedRequest : LeaderboardPeriodPagedRequest {
    List<String> FriendIds;
};

struct SetCookieRequest : BaseRequest {
    // The field Value hides the type Value inside this struct, so a field of that type would need
    // a qualified name here. GetCookieResult has the same restriction.
    String Key, Value;
    Real Expiry;
};

struct GetCookieRequest : BaseRequest {
    String Key;
};

struct GetCookieResult : BaseResponse {
    String Value;
};

struct GetAllCookiesResult : BaseResponse {
    List<KeyValue> Cookies;
};

struct ReportAbuseRequest : BaseRequest {
    String Reporter, Reportee;
    Date ReportedTime;
    String Custom;
};

struct ClaimGiftRequest : BaseRequest {
    String Id;
    bool IsDirected = false;
};

struct GiftSummaryVO : rt::Object {
    String Id, Sender, ClaimedBy, Custom;
    bool ClaimSuccess = false;
};

struct ClaimGiftResult : BaseResponse {
    Ref<GiftSummaryVO> GiftSummary;
};

struct FriendListRequest : BaseRequest {
    List<Value> Friends;
};

struct GetFriendsPlayingResult : BaseResponse {
    List<Value> PlayingFriendIds;
};

struct TrackedEvent : rt::Object {
    String Category, Action;
    List<String> Labels;
};

// Extends rt::Object directly, so unlike TrackSessionEventRequest it has none of the fields of
// BaseRequest. The same holds for TrackEventsRequest and AdvertisingLaunchRequest.
struct TrackEventRequest : rt::Object {
    Ref<TrackedEvent> Event;
};

struct TrackEventsRequest : rt::Object {
    List<TrackedEvent> Events;
};

struct TrackSessionEventRequest : BaseRequest {
    Ref<TrackedEvent> Event;
};

struct TrackSessionEventsRequest : BaseRequest {
    List<TrackedEvent> Events;
};

struct AdvertisingLaunchRequest : rt::Object {
    bool AdTrackingDisabled = false;
    String ReferralUrl, DeviceBrand, DeviceModel, DeviceId, AdvertizerId;
};

// The empty records below add nothing to their base, yet each stays a type of its own so that it
// can be registered separately.
struct PlayerProfileRequest : BaseRequest {};

struct AdvertisingShareRequest : BaseRequest {};

struct AdvertisingInviteRequest : BaseRequest {};

struct ReportAbuseResult : BaseResponse {};

struct SetCookieResult : BaseResponse {};

struct AdvertisingEventResult : BaseResponse {};

struct TrackEventResult : BaseResponse {};

struct TrackEventsResult : BaseResponse {};

struct TrackSessionEventResult : BaseResponse {};

struct TrackSessionEventsResult : BaseResponse {};

void describeLobbyContracts();

}  // namespace kelo
