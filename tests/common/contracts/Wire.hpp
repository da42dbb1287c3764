#pragma once
#include <string_view>

// The records and fields by the names that the servers use. The code may rename a record or a field, but its name in
// messages must stay the same. Only change this list when the servers have changed. A field without a type is a text.
// "BaseRequest+" stands for all fields of that record. A field in brackets is sent without its name.
constexpr std::string_view WIRE = R"(
Session: Bytes=[value]
KeyValue: Key Value
KeyCount: Key Count=count
BaseRequest: Session=Session
BaseResponse: StatusMessage Status ErrorCode=integer

Locale: Address Country CountryCodeIso3166 Region
SimpleDiscoveryRequest: PortalId PlatformProfileId UtcTimeOffset=integer AcquisitionTag1 AcquisitionTag2
    AcquisitionTag3 PartnerId BirthDate=date Sex AdId NumberOfFriendsPlaying=integer KeloRef
    ViralActions=[KeyValue] Fan=flag FanPageJoinDate=date OperatingSystem ClientBuildVersion TokenForBusiness
    ClientFacebookGraphVersion UtmCampaign UtmSource UtmMedium UtmContent Browser
(BaseMobileDiscoveryRequest): SimpleDiscoveryRequest+ AccessToken DeviceId GuestModePlatformProfileId
    AdvertizerId AdTrackingDisabled=flag ReferralUrl DeviceBrand DeviceModel
IosDiscoveryRequest: (BaseMobileDiscoveryRequest)+ MobileDevice DeviceToken
AndroidDiscoveryRequest: (BaseMobileDiscoveryRequest)+ DeviceType DeviceRegistrationId
HollinIosDiscoveryRequest: IosDiscoveryRequest+ Jws
HollinAndroidDiscoveryRequest: AndroidDiscoveryRequest+ Jws
SignedDiscoveryRequest: SimpleDiscoveryRequest+ SignedRequest AccessToken
HollinDiscoveryRequest: SimpleDiscoveryRequest+ Jws
SignatureAndHashDiscoveryRequest: SimpleDiscoveryRequest+ Signature Hash
DiscoverResult: BaseResponse+ AdvertiserUrls=[value] AssetUrls=[KeyValue] HTTPHandlerUrls=[value]
    Custom=[KeyValue] DefaultLanguage DefaultRegion HostName Locale=Locale Session=Session
    IsNewUserProfile=flag ThirdPartyId PlatformProfileId
GetAccountStatusRequest: BaseRequest+ CorvaneProfileId
GetAccountStatusResponse: BaseResponse+ AccountStatus=integer AccountStatusDescription

PlayerProfile: CorvaneProfileId Platform Application PlatformProfileId Level=count ThirdPartyId Created=date
    LastAccessed=date Achievements=[value] PlayerAchievements=[integer] AllTimeScore=real MonthlyScore=real
    ScoreMonthId=integer WeeklyScore=real ScoreWeekId=integer Balance=real Custom FirstName ImageUrl Email
    NumberOfDeposits=real TotalDepositUSD=real LastDeposit=date LastGameDeposit=date UtcTimeOffset=integer
    NumberOfGameDeposits=real TotalGameDepositUSD=real MobileDevice EmailSubscriptionStatus AffiliateId
    NumberOfSessions=integer CurrentSessionId CurrentSessionLastAccessed=date GamerStatus=integer AdId
    HasComps=flag FirstPurchaseLevel=count FirstPurchaseDate=date DeviceTokens=[value] NoFbPublishActions=flag
PlayerProfileResult: BaseResponse+ Profile=PlayerProfile Now=date
(UpdatePlayerProfileRequest): BaseRequest+ FirstName ImageUrl Email NoFbPublishActions=flag
Leader: CorvaneProfileId PlatformUserId PlatformName Rank=integer Score=real FirstName ImageUrl
    Achievements=[value] PlayerAchievements=[integer] Custom Level=count
GetLeaderBoardResult: BaseResponse+ Leaders=[Leader]
LeaderboardPeriodRequest: BaseRequest+ Period
LeaderboardPeriodPagedRequest: BaseRequest+ Period Index=integer Count=integer
LeaderboardFriendsPeriodRequest: BaseRequest+ Period FriendIds=[text]
LeaderboardFriendsPeriodPagedRequest: LeaderboardPeriodPagedRequest+ FriendIds=[text]
SetCookieRequest: BaseRequest+ Key Value Expiry=real
GetCookieRequest: BaseRequest+ Key
GetCookieResult: BaseResponse+ Value
GetAllCookiesResult: BaseResponse+ Cookies=[KeyValue]
ReportAbuseRequest: BaseRequest+ Reporter Reportee ReportedTime=date Custom
ClaimGiftRequest: BaseRequest+ Id IsDirected=flag
GiftSummary: Id Sender ClaimedBy Custom ClaimSuccess=flag
ClaimGiftResult: BaseResponse+ GiftSummary=GiftSummary
FriendListRequest: BaseRequest+ Friends=[value]
GetFriendsPlayingResult: BaseResponse+ PlayingFriendIds=[value]
TrackedEvent: Category Action Labels=[text]
TrackEventRequest: Event=TrackedEvent
TrackEventsRequest: Events=[TrackedEvent]
TrackSessionEventRequest: BaseRequest+ Event=TrackedEvent
TrackSessionEventsRequest: BaseRequest+ Events=[TrackedEvent]
AdvertisingLaunchRequest: AdTrackingDisabled=flag ReferralUrl DeviceBrand DeviceModel DeviceId AdvertizerId
PlayerProfileRequest: BaseRequest+
AdvertisingShareRequest: BaseRequest+
AdvertisingInviteRequest: BaseRequest+
ReportAbuseResult: BaseResponse+
SetCookieResult: BaseResponse+
AdvertisingEventResult: BaseResponse+
TrackEventResult: BaseResponse+
TrackEventsResult: BaseResponse+
TrackSessionEventResult: BaseResponse+
TrackSessionEventsResult: BaseResponse+

ProcessPurchasesRequest: BaseRequest+
ProcessPurchasesResponse: BaseResponse+ Purchases=[PurchaseVO] Profile=PlayerProfile
PurchaseVO: TransactionId PurchaseDate=date ItemType Quantity=real IsTest=flag
CompVO: CorvaneProfileId Created=date Id UserName Reason Type Amount=real Message
GenerateGiftTokenRequest: BaseRequest+ GiftType
GenerateGiftTokenResult: BaseResponse+ GiftToken
SendTokenGiftsRequest: BaseRequest+ Token GiftType TargetRequests=[KeyValue] OptionalString1 OptionalString2
    OptionalString3
SendTokenGiftsResult: BaseResponse+ SentTo=[text] SentGifteesGroup=SentGifteeGroup
SentGifteeGroup: GiftGroup SentGiftees=[text]
SentGifteesRequest: BaseRequest+ GiftTypes=[value]
SentGifteesResult: BaseResponse+ SentGifteeGroups=[SentGifteeGroup]
ClaimTokenGiftsRequest: BaseRequest+ Type Gifts=[ClaimTokenGiftRequest]
ClaimTokenGiftRequest: BaseRequest+ GiftId Sender Token
ClaimTokenGiftsResult: BaseResponse+ ValidSenders=[text] NewPlayerAchievements=[integer]
StreakCompletionVO: TotalStreakBonus=real

(BaseAmfvo):
(SessionAmfvo): Bytes=[value]
(AcknowledgementAmfvo):
PingAmfvo:
ChannelAcknowledgementAmfvo: Channel ChannelShard=count Data=[value]
ChannelSessionAmfvo: (SessionAmfvo)+ Channel Data
ChannelRegistrationBroadcastAmfvo: Player Data
ChannelDeregistrationBroadcastAmfvo: Player
TournamentSpecificationVO: GameSkin BuyInAmount=real Admission=real Duration=real MaxPlayers=count
    PayTable=[value] OnFireEnableCount=count OnIceEnableCount=count OnIce1Spins=count OnIce2Spins=count
    OnIce3Spins=count OnIceMaxLives=count OnFire1Spins=count OnFire2Spins=count OnFire3Spins=count
    OnFireMaxLives=count ExpectedPlayTime
TournamentVO: TournamentId GameSkin Start=date LastAdmission=date End=date BuyInAmount=real MaxPlayers=count
OpenTournamentVO: TournamentVO+ NumberOfPlayers=count
TournamentResultVO: TournamentVO+ Status PlayerResults=[value]
TournamentPlayerResultVO: TournamentId GameSkin NumberOfPlayers=count TournamentEndedAt=date CorvaneProfileId
    FirstName ImageUrl Status Score=real Prize=real Bonus=real Rank=count
TournamentLeaderboardVO: TournamentId Players=[value]
TournamentLeaderboardPlayerVO: CorvaneProfileId FirstName ImageUrl Score=real Rank=count Level=count
    Credits=real StreakState CountryCode
TournamentLeaderboardAmfvo: Players=[value]
TournamentLeaderboardPlayerAmfvo: CorvaneProfileId FirstName ImageUrl Score=real StreakState Level=count
    Credits=real CountryCode
StreakStateVO:
(BonusStreakStateVO): Lives=count Spins=count StreakBonus=real TotalStreakBonus=real
OnFireStreakStateVO: (BonusStreakStateVO)+
OnIceStreakStateVO: (BonusStreakStateVO)+
HotStreakStateVO: ConsecutiveWins=count
ColdStreakStateVO: ConsecutiveLosses=count
NeutralStreakStateVO: StreakCompletion=StreakCompletionVO
StreakChangeAmfvo: Player StreakState
MiniGameAnnouncementAmfvo: InstanceId GameType StartDelay=integer ParamsJson
MiniGameStartAmfvo: InstanceId
MiniGameBuildUpAmfvo: Message
MiniGameCompletionAmfvo: InstanceId Result=MiniGameResult
MiniGameResult: InstanceId Leaderboard=LeaderboardInfo PrizeWinners=[value]
LeaderboardInfo: IsTiedFirstPlace=flag
PrizeWinner: MemberName CorvaneProfileId Prize=CurrencyPrize
CurrencyPrize: WinType Amount=real Currency

SlotsPlayerProfile: PlayerProfile+ LastAllocation=date Coins=real Xp=real ConsecutiveDaysPlayed=count
    ConsecutiveWins=count TournamentHighScore=real TotalCollectedWheelWedgesCount=integer HasPurchases=flag
SlotsCustom:
SlotsExtensions:
FreeGiftVO: GiftId CoinsAmount=real ExpiryDate=date Sender
GameSpecificationVO: Levels=[LevelVO] Achievements=[AchievementVO] AllocationFrequency=real
    OpenGiftSpecifications=[OpenGiftSpecificationVO] Version=count SpinCounterThresholds=[value]
    IosAssetDownloadLevelOffset=integer IosAssetCacheExpiry=integer AndroidAssetDownloadLevelOffset=integer
    AndroidAssetCacheExpiry=integer AdPartnerSpecifications=AdPartnerSpecificationsVO
LevelVO: Name Level=count RequiredXp=real BonusCoins=real AllocationCoins=real
AchievementVO: Index=count AchievementType GameSkin IsTrophy=flag Name Description BonusCoins=real
    BonusCount=real AchievementCategory=count AchievementCategorySort=count AchievableFrom=date
    AchievableTo=date IsHidden=flag
OpenGiftSpecificationVO: OpenGiftName MaxOpenGiftUniqueClaimants=real MaxDailyOpenGiftCount=integer
    OpenGiftExpiry=real CoinsAmount=real GameSkin
DailySpinFieldVO: SpinIndex=integer BonusBase=real Level=integer CoinThreshold=real P2P=flag SortOrder=integer
    ProfileId BonusMultiplier=real
AdPartnerSpecificationsVO: AppLovinSpecification=AppLovinSpecificationVO
AppLovinSpecificationVO: AppLovinLevel=integer AppLovinNumberOfDeposits=integer
    AppLovinDaysSinceInstall=integer AppLovinDaysSinceLastPlayed=integer AppLovinDisplaysPerSession=integer
    ChartboostDisplaysPerSession=integer
LevelUpDetailsVO: OldLevel=count NewLevel=count BonusCoins=real
ChatAmfvo: Message Colour Owner
ChannelChatAmfvo:

(BaseSlotsRequest): BaseRequest+ GameSpecificationVersion=count
CollectAllocationRequest: (BaseSlotsRequest)+
MetadataCollectAllocationRequest: CollectAllocationRequest+ MetadataToken
(GetDailySpinBoardRequest): (BaseSlotsRequest)+
MetadataGetDailySpinBoardRequest: (GetDailySpinBoardRequest)+ MetadataToken
(DailySpinRequest): (BaseSlotsRequest)+ FriendCount=integer IsFan=flag
MetadataDailySpinRequest: (DailySpinRequest)+ MetadataToken
LateFanBonusRequest: (BaseSlotsRequest)+ SpinIndex=integer
GameEventRequest: (BaseSlotsRequest)+ Parameters=[KeyValue]
MetadataGameEventRequest: GameEventRequest+ MetadataToken
UpdateClientDrivenAchievementsRequest: (BaseSlotsRequest)+ Achievements=[KeyCount]
(GetPlayerCoinsRequest): (BaseSlotsRequest)+
(GetPlayerAchievementsRequest): (BaseSlotsRequest)+
ChannelChatRequest: BaseRequest+ Channel ChannelShard=count Message Colour
SubmitMiniGameScoreRequest: BaseRequest+ InstanceId Score=real Hash MemberName
(BaseSendFreeGiftRequest): (BaseSlotsRequest)+ OptionalString1 OptionalString2 OptionalString3
SendFreeGiftRequest: (BaseSendFreeGiftRequest)+ RequestIds=[value]
(SendFreeGift2Request): (BaseSendFreeGiftRequest)+ TargetRequests=[value]
ClaimFreeGiftsRequest: (BaseSlotsRequest)+ GiftIds=[value] Hash
ClaimDailyEmailGiftRequest: (BaseSlotsRequest)+ GiftId
CreateOpenGiftRequest: (BaseSlotsRequest)+ GiftId OpenGiftName Hash OptionalString1 OptionalString2
    OptionalString3
ClaimOpenGiftRequest: (BaseSlotsRequest)+ GiftId
(GetCurrentTournamentsRequest): (BaseSlotsRequest)+
(GetTournamentDetailsRequest): (BaseSlotsRequest)+ GameSkin
(JoinTournamentByGameSkinRequest): (BaseSlotsRequest)+ GameSkin Parameters=[value]
(JoinTournamentByIdRequest): (BaseSlotsRequest)+ TournamentId
(GetTournamentResultRequest): (BaseSlotsRequest)+ TournamentId
(GetTournamentLeaderboardRequest): (BaseSlotsRequest)+ TournamentId
(GetPlayerTournamentHistoryRequest): (BaseSlotsRequest)+ OlderThan=date Count=count
(TournamentGameEventRequest): GameEventRequest+ TournamentId
(TournamentChatRequest): BaseRequest+ TournamentId Message Colour
(FetchGlobalBigWinsRequest): BaseRequest+
(BaseSlotsResult): BaseResponse+
GameEventResult: (BaseSlotsResult)+ RawResponse
GameProgressEventResult: GameEventResult+ NewPlayerAchievements=[integer] NewCoins=real NewXp=real
    LevelUpDetails=LevelUpDetailsVO IsWinningSpin=flag
SpinEventResult: GameProgressEventResult+ Wager=real IsMaxBet=flag IsBonusGame=flag FreeSpinsRemaining=count
    WinAmount=real GrossWin=real
TournamentSpinEventResult: SpinEventResult+ TournamentId NewScore=real NewCredits=real TimeRemainingMs=real
    StreakState=StreakStateVO
GetPlayerCoinsResult: (BaseSlotsResult)+ Coins=real
GetPlayerAchievementsResult: (BaseSlotsResult)+ NewPlayerAchievements=[integer] NewCoins=real
UpdateClientDrivenAchievementsResult: (BaseSlotsResult)+ NewCoins=real NewPlayerAchievements=[integer]
CollectAllocationResult: (BaseSlotsResult)+ AwardCoins=real NewCoins=real NewLastAllocation=date
LateFanBonusResult: (BaseSlotsResult)+ AwardCoins=real NewCoins=real NewPlayerAchievements=[integer]
    FanBonus=real
DailySpinResult: LateFanBonusResult+ FriendBonus=real DaysPlayedBonus=real CurrentLoyaltyBonusDay=integer
    TotalBonusWhenVipTierMultiplierApplied=real TotalBonusWhenVipPlusMultiplierApplied=real SurpriseBonus=real
    SpinIndex=integer LevelBonus=real WedgeBonus=real
GetDailySpinBoardResult: (BaseSlotsResult)+ DailySpinBoard=[DailySpinFieldVO] NewCoins=real AwardedCoins=real
    TotalWheelWedeges=integer
SlotsPlayerProfileResult: PlayerProfileResult+ AllocationFrequency=real AllocationCoins=real HasPurchases=flag
    DailyFreeGiftsRemaining=integer DailySentFreeGiftees=[value] SentGiftees=[SentGifteeGroup] Gifts=[value]
    UnlockedGameSkins=[text] GameSpecVersion=count DailySpinsRemaining=integer Comps=[CompVO]
SlotsProcessPurchasesResponse: ProcessPurchasesResponse+ NewCoins=real DailySpinsRemaining=integer
SendFreeGiftResult: (BaseSlotsResult)+ SentTo=[value] DailyFreeGiftsRemaining=integer
(BaseClaimFreeGiftsResult): (BaseSlotsResult)+ ClaimedGifts=[value] ExpiredGifts=[value] NewCoins=real
    NewPlayerAchievements=[integer]
ClaimFreeGiftsResult: (BaseClaimFreeGiftsResult)+ AwardedCoins=real
ClaimDailyEmailGiftResult: (BaseSlotsResult)+ AwardCoins=real NewCoins=real NewPlayerAchievements=[integer]
CreateOpenGiftResult: (BaseSlotsResult)+
ClaimOpenGiftResult: (BaseSlotsResult)+ GiftId AwardedCoins=real NewCoins=real GameSkin
    NewPlayerAchievements=[integer]
ChannelChatResult: (BaseSlotsResult)+
SubmitMiniGameScoreResult: (BaseSlotsResult)+
(BaseClaimSlotsTokenGiftsResult): ClaimTokenGiftsResult+ NewCoins=real
ClaimCoinsTokenGiftsResult: (BaseClaimSlotsTokenGiftsResult)+ AwardedCoins=real
ClaimFreeDailySpinTokenGiftsResult: (BaseClaimSlotsTokenGiftsResult)+ AwardedSpins=integer
ClaimWheelWedgeTokenGiftsResult: (BaseClaimSlotsTokenGiftsResult)+ AwardedWheelWedges=integer
    TotalWheelWedeges=integer
GetCurrentTournamentsResult: (BaseSlotsResult)+ Tournaments=[value]
GetTournamentDetailsResult: (BaseSlotsResult)+ Tournament=TournamentVO Players=count
JoinTournamentResult: (BaseSlotsResult)+ TournamentId Score=real Credits=real NewCoins=real
    TimeRemainingMs=real StreakState=StreakStateVO
GetTournamentResultResult: (BaseSlotsResult)+ TournamentId TournamentResult=TournamentResultVO
GetTournamentLeaderboardResult: (BaseSlotsResult)+ TournamentId Leaderboard=TournamentLeaderboardVO
GetPlayerTournamentHistoryResult: (BaseSlotsResult)+ Results=[value]
TournamentChatResult: (BaseSlotsResult)+
)";
