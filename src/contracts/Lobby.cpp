#include "contracts/Lobby.hpp"

#include "runtime/record/Describe.hpp"

namespace kelo {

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
    rt::types().add<PlayerProfile>();
    rt::types().add<PlayerProfileResult>();
    rt::types().add<UpdatePlayerProfileRequest>();
    rt::types().add<Leader>();
    rt::types().add<GetLeaderBoardResult>();
    rt::types().add<LeaderboardPeriodRequest>();
    rt::types().add<LeaderboardPeriodPagedRequest>();
    rt::types().add<LeaderboardFriendsPeriodRequest>();
    rt::types().add<LeaderboardFriendsPeriodPagedRequest>();
    rt::types().add<SetCookieRequest>();
    rt::types().add<GetCookieRequest>();
    rt::types().add<GetCookieResult>();
    rt::types().add<GetAllCookiesResult>();
    rt::types().add<ReportAbuseRequest>();
    rt::types().add<ClaimGiftRequest>();
    rt::types().add<GiftSummaryVO>();
    rt::types().add<ClaimGiftResult>();
    rt::types().add<FriendListRequest>();
    rt::types().add<GetFriendsPlayingResult>();
    rt::types().add<TrackedEvent>();
    rt::types().add<TrackEventRequest>();
    rt::types().add<TrackEventsRequest>();
    rt::types().add<TrackSessionEventRequest>();
    rt::types().add<TrackSessionEventsRequest>();
    rt::types().add<AdvertisingLaunchRequest>();
    rt::types().add<PlayerProfileRequest>();
    rt::types().add<AdvertisingShareRequest>();
    rt::types().add<AdvertisingInviteRequest>();
    rt::types().add<ReportAbuseResult>();
    rt::types().add<SetCookieResult>();
    rt::types().add<AdvertisingEventResult>();
    rt::types().add<TrackEventResult>();
    rt::types().add<TrackEventsResult>();
    rt::types().add<TrackSessionEventResult>();
    rt::types().add<TrackSessionEventsResult>();
}

void registerLobbyContracts() {
    rt::aliases().add<PlayerProfile>();
    rt::aliases().add<PlayerProfileResult>();
    rt::aliases().add<Leader>();
    rt::aliases().add<GetLeaderBoardResult>();
    rt::aliases().add<LeaderboardPeriodRequest>();
    rt::aliases().add<LeaderboardPeriodPagedRequest>();
    rt::aliases().add<LeaderboardFriendsPeriodRequest>();
    rt::aliases().add<LeaderboardFriendsPeriodPagedRequest>();
    rt::aliases().add<SetCookieRequest>();
    rt::aliases().add<GetCookieRequest>();
    rt::aliases().add<GetCookieResult>();
    rt::aliases().add<GetAllCookiesResult>();
    rt::aliases().add<ReportAbuseRequest>();
    rt::aliases().add<ClaimGiftRequest>();
    rt::aliases().add<GiftSummaryVO>("GiftSummary");
    rt::aliases().add<ClaimGiftResult>();
    rt::aliases().add<FriendListRequest>();
    rt::aliases().add<GetFriendsPlayingResult>();
    rt::aliases().add<TrackedEvent>();
    rt::aliases().add<TrackEventRequest>();
    rt::aliases().add<TrackEventsRequest>();
    rt::aliases().add<TrackSessionEventRequest>();
    rt::aliases().add<TrackSessionEventsRequest>();
    rt::aliases().add<AdvertisingLaunchRequest>();
    rt::aliases().add<PlayerProfileRequest>();
    rt::aliases().add<AdvertisingShareRequest>();
    rt::aliases().add<AdvertisingInviteRequest>();
    rt::aliases().add<ReportAbuseResult>();
    rt::aliases().add<SetCookieResult>();
    rt::aliases().add<AdvertisingEventResult>();
    rt::aliases().add<TrackEventResult>();
    rt::aliases().add<TrackEventsResult>();
    rt::aliases().add<TrackSessionEventResult>();
    rt::aliases().add<TrackSessionEventsResult>();
}

}  // namespace kelo
