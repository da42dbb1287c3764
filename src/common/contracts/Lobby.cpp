/*
 * Pairs each lobby record with compile-time metadata and hands the records to the runtime's
 * registries. Each BOOST_DESCRIBE_STRUCT line attaches to a struct its bases and a list of its
 * members, and describeLobbyContracts then passes the types to templates that can read this
 * metadata. The descriptors live in this source file, so code that includes only the header sees
 * the fields but not their descriptions. A new record therefore needs three entries: the struct in
 * the header, a descriptor here and a place in the registration function.
 */
#include "common/contracts/Lobby.hpp"

#include "common/contracts/Describe.hpp"

namespace kelo {

// The member list is written by hand and has to follow the struct. A name that the struct lacks
// stops the build, but a field left out here still compiles and is just absent from the metadata.
// Inherited fields are not repeated: LeaderboardFriendsPeriodPagedRequest lists FriendIds alone
// and names its base, whose own descriptor holds Period, Index and Count. The lines must stay in
// namespace kelo, since Boost.Describe finds a descriptor through the namespace of the type.
BOOST_DESCRIBE_STRUCT(PlayerProfile, (),
                      (CorvaneProfileId, Platform, Application, PlatformProfileId, Level, ThirdPartyId,
                       Created, LastAccessed, Achievements, PlayerAchievements, AllTimeScore, MonthlyScore,
                       ScoreMonthId, WeeklyScore, ScoreWeekId, Balance, Custom, FirstName, ImageUrl, Email,
                       NumberOfDeposits, TotalDepositUSD, LastDeposit, LastGameDeposit, UtcTimeOffset,
                       NumberOfGameDeposits, TotalGameDepositUSD, MobileDevice, EmailSubscriptionStatus,
                       AffiliateId, NumberOfSessions, CurrentSessionId, CurrentSessionLastAccessed,
                       GamerStatus, AdId, HasComps, FirstPurchaseLevel, FirstPurchaseDate, DeviceTokens,
                       NoFbPublishActions))
BOOST_DESCRIBE_STRUCT(PlayerProfileResult, (BaseResponse), (Profile, Now))
BOOST_DESCRIBE_STRUCT(UpdatePlayerProfileRequest, (BaseRequest),
                      (FirstName, ImageUrl, Email, NoFbPublishActions))
BOOST_DESCRIBE_STRUCT(Leader, (),
                      (CorvaneProfileId, PlatformUserId, PlatformName, Rank, Score, FirstName, ImageUrl,
                       Achievements, PlayerAchievements, Custom, Level))
BOOST_DESCRIBE_STRUCT(GetLeaderBoardResult, (BaseResponse), (Leaders))
BOOST_DESCRIBE_STRUCT(LeaderboardPeriodRequest, (BaseRequest), (Period))
BOOST_DESCRIBE_STRUCT(LeaderboardPeriodPagedRequest, (BaseRequest), (Period, Index, Count))
BOOST_DESCRIBE_STRUCT(LeaderboardFriendsPeriodRequest, (BaseRequest), (Period, FriendIds))
BOOST_DESCRIBE_STRUCT(LeaderboardFriendsPeriodPagedRequest, (LeaderboardPeriodPagedRequest), (FriendIds))
BOOST_DESCRIBE_STRUCT(SetCookieRequest, (BaseRequest), (Key, Value, Expiry))
BOOST_DESCRIBE_STRUCT(GetCookieRequest, (BaseRequest), (Key))
BOOST_DESCRIBE_STRUCT(GetCookieResult, (BaseResponse), (Value))
BOOST_DESCRIBE_STRUCT(GetAllCookiesResult, (BaseResponse), (Cookies))
BOOST_DESCRIBE_STRUCT(ReportAbuseRequest, (BaseRequest), (Reporter, Reportee, ReportedTime, Custom))
BOOST_DESCRIBE_STRUCT(ClaimGiftRequest, (BaseRequest), (Id, IsDirected))
BOOST_DESCRIBE_STRUCT(GiftSummaryVO, (), (Id, Sender, ClaimedBy, Custom, ClaimSuccess))
BOOST_DESCRIBE_STRUCT(ClaimGiftResult, (BaseResponse), (GiftSummary))
BOOST_DESCRIBE_STRUCT(FriendListRequest, (BaseRequest), (Friends))
BOOST_DESCRIBE_STRUCT(GetFriendsPlayingResult, (BaseResponse), (PlayingFriendIds))
BOOST_DESCRIBE_STRUCT(TrackedEvent, (), (Category, Action, Labels))
BOOST_DESCRIBE_STRUCT(TrackEventRequest, (), (Event))
BOOST_DESCRIBE_STRUCT(TrackEventsRequest, (), (Events))
BOOST_DESCRIBE_STRUCT(TrackSessionEventRequest, (BaseRequest), (Event))
BOOST_DESCRIBE_STRUCT(TrackSessionEventsRequest, (BaseRequest), (Events))
BOOST_DESCRIBE_STRUCT(AdvertisingLaunchRequest, (),
                      (AdTrackingDisabled, ReferralUrl, DeviceBrand, DeviceModel, DeviceId, AdvertizerId))
BOOST_DESCRIBE_STRUCT(PlayerProfileRequest, (BaseRequest), ())
BOOST_DESCRIBE_STRUCT(AdvertisingShareRequest, (BaseRequest), ())
BOOST_DESCRIBE_STRUCT(AdvertisingInviteRequest, (BaseRequest), ())
BOOST_DESCRIBE_STRUCT(ReportAbuseResult, (BaseResponse), ())
BOOST_DESCRIBE_STRUCT(SetCookieResult, (BaseResponse), ())
BOOST_DESCRIBE_STRUCT(AdvertisingEventResult, (BaseResponse), ())
BOOST_DESCRIBE_STRUCT(TrackEventResult, (BaseResponse), ())
BOOST_DESCRIBE_STRUCT(TrackEventsResult, (BaseResponse), ())
BOOST_DESCRIBE_STRUCT(TrackSessionEventResult, (BaseResponse), ())
BOOST_DESCRIBE_STRUCT(TrackSessionEventsResult, (BaseResponse), ())

void describeLobbyContracts() {
    // This record is registered by hand in two steps, the type and then its alias, because the
    // alias is not the name of the struct.
    rt::types().add<GiftSummaryVO>();
    // The alias is GiftSummary, without the VO ending, so renaming the struct must leave this
    // string as it is.
    rt::aliases().add<GiftSummaryVO>("GiftSummary");
    // The one lobby record that goes through describeAnonymous. Each type of this file is
    // registered in just one way, so it does not appear in the list below as well.
    describeAnonymous<UpdatePlayerProfileRequest>();
    // Requests and results without fields of their own are listed too, since the type itself has
    // to be registered. Leaving a type out still compiles.
    describeNamed<PlayerProfile, PlayerProfileResult, Leader, GetLeaderBoardResult, LeaderboardPeriodRequest,
                  LeaderboardPeriodPagedRequest, LeaderboardFriendsPeriodRequest,
                  LeaderboardFriendsPeriodPagedRequest, SetCookieRequest, GetCookieRequest, GetCookieResult,
                  GetAllCookiesResult, ReportAbuseRequest, ClaimGiftRequest, ClaimGiftResult,
                  FriendListRequest, GetFriendsPlayingResult, TrackedEvent, TrackEventRequest,
                  TrackEventsRequest, TrackSessionEventRequest, TrackSessionEventsRequest,
                  AdvertisingLaunchRequest, PlayerProfileRequest, AdvertisingShareRequest,
                  AdvertisingInviteRequest, ReportAbuseResult, SetCookieResult, AdvertisingEventResult,
                  TrackEventResult, TrackEventsResult, TrackSessionEventResult, TrackSessionEventsResult>();
}

}  // namespace kelo
