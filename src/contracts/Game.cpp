#include "contracts/Game.hpp"

#include "runtime/record/Describe.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(BaseSlotsRequest, (BaseRequest), (GameSpecificationVersion))
BOOST_DESCRIBE_STRUCT(CollectAllocationRequest, (BaseSlotsRequest), ())
BOOST_DESCRIBE_STRUCT(MetadataCollectAllocationRequest, (CollectAllocationRequest), (MetadataToken))
BOOST_DESCRIBE_STRUCT(GetDailySpinBoardRequest, (BaseSlotsRequest), ())
BOOST_DESCRIBE_STRUCT(MetadataGetDailySpinBoardRequest, (GetDailySpinBoardRequest), (MetadataToken))
BOOST_DESCRIBE_STRUCT(DailySpinRequest, (BaseSlotsRequest), (FriendCount, IsFan))
BOOST_DESCRIBE_STRUCT(MetadataDailySpinRequest, (DailySpinRequest), (MetadataToken))
BOOST_DESCRIBE_STRUCT(LateFanBonusRequest, (BaseSlotsRequest), (SpinIndex))
BOOST_DESCRIBE_STRUCT(GameEventRequest, (BaseSlotsRequest), (Parameters))
BOOST_DESCRIBE_STRUCT(MetadataGameEventRequest, (GameEventRequest), (MetadataToken))
BOOST_DESCRIBE_STRUCT(UpdateClientDrivenAchievementsRequest, (BaseSlotsRequest), (Achievements))
BOOST_DESCRIBE_STRUCT(GetPlayerCoinsRequest, (BaseSlotsRequest), ())
BOOST_DESCRIBE_STRUCT(GetPlayerAchievementsRequest, (BaseSlotsRequest), ())
BOOST_DESCRIBE_STRUCT(ChannelChatRequest, (BaseRequest), (Channel, ChannelShard, Message, Colour))
BOOST_DESCRIBE_STRUCT(SubmitMiniGameScoreRequest, (BaseRequest), (InstanceId, Score, Hash, MemberName))
BOOST_DESCRIBE_STRUCT(BaseSendFreeGiftRequest, (BaseSlotsRequest),
                      (OptionalString1, OptionalString2, OptionalString3))
BOOST_DESCRIBE_STRUCT(SendFreeGiftRequest, (BaseSendFreeGiftRequest), (RequestIds))
BOOST_DESCRIBE_STRUCT(SendFreeGift2Request, (BaseSendFreeGiftRequest), (TargetRequests))
BOOST_DESCRIBE_STRUCT(ClaimFreeGiftsRequest, (BaseSlotsRequest), (GiftIds, Hash))
BOOST_DESCRIBE_STRUCT(ClaimDailyEmailGiftRequest, (BaseSlotsRequest), (GiftId))
BOOST_DESCRIBE_STRUCT(CreateOpenGiftRequest, (BaseSlotsRequest),
                      (GiftId, OpenGiftName, Hash, OptionalString1, OptionalString2, OptionalString3))
BOOST_DESCRIBE_STRUCT(ClaimOpenGiftRequest, (BaseSlotsRequest), (GiftId))
BOOST_DESCRIBE_STRUCT(GetCurrentTournamentsRequest, (BaseSlotsRequest), ())
BOOST_DESCRIBE_STRUCT(GetTournamentDetailsRequest, (BaseSlotsRequest), (GameSkin))
BOOST_DESCRIBE_STRUCT(JoinTournamentByGameSkinRequest, (BaseSlotsRequest), (GameSkin, Parameters))
BOOST_DESCRIBE_STRUCT(JoinTournamentByIdRequest, (BaseSlotsRequest), (TournamentId))
BOOST_DESCRIBE_STRUCT(GetTournamentResultRequest, (BaseSlotsRequest), (TournamentId))
BOOST_DESCRIBE_STRUCT(GetTournamentLeaderboardRequest, (BaseSlotsRequest), (TournamentId))
BOOST_DESCRIBE_STRUCT(GetPlayerTournamentHistoryRequest, (BaseSlotsRequest), (OlderThan, Count))
BOOST_DESCRIBE_STRUCT(TournamentGameEventRequest, (GameEventRequest), (TournamentId))
BOOST_DESCRIBE_STRUCT(TournamentChatRequest, (BaseRequest), (TournamentId, Message, Colour))
BOOST_DESCRIBE_STRUCT(FetchGlobalBigWinsRequest, (BaseRequest), ())
BOOST_DESCRIBE_STRUCT(BaseSlotsResult, (BaseResponse), ())
BOOST_DESCRIBE_STRUCT(GameEventResult, (BaseSlotsResult), (RawResponse))
BOOST_DESCRIBE_STRUCT(GameProgressEventResult, (GameEventResult),
                      (NewPlayerAchievements, NewCoins, NewXp, LevelUpDetails, IsWinningSpin))
BOOST_DESCRIBE_STRUCT(SpinEventResult, (GameProgressEventResult),
                      (Wager, IsMaxBet, IsBonusGame, FreeSpinsRemaining, WinAmount, GrossWin))
BOOST_DESCRIBE_STRUCT(TournamentSpinEventResult, (SpinEventResult),
                      (TournamentId, NewScore, NewCredits, TimeRemainingMs, StreakState))
BOOST_DESCRIBE_STRUCT(GetPlayerCoinsResult, (BaseSlotsResult), (Coins))
BOOST_DESCRIBE_STRUCT(GetPlayerAchievementsResult, (BaseSlotsResult), (NewPlayerAchievements, NewCoins))
BOOST_DESCRIBE_STRUCT(UpdateClientDrivenAchievementsResult, (BaseSlotsResult),
                      (NewCoins, NewPlayerAchievements))
BOOST_DESCRIBE_STRUCT(CollectAllocationResult, (BaseSlotsResult), (AwardCoins, NewCoins, NewLastAllocation))
BOOST_DESCRIBE_STRUCT(LateFanBonusResult, (BaseSlotsResult),
                      (AwardCoins, NewCoins, NewPlayerAchievements, FanBonus))
BOOST_DESCRIBE_STRUCT(DailySpinResult, (LateFanBonusResult),
                      (FriendBonus, DaysPlayedBonus, CurrentLoyaltyBonusDay,
                       TotalBonusWhenVipTierMultiplierApplied, TotalBonusWhenVipPlusMultiplierApplied,
                       SurpriseBonus, SpinIndex, LevelBonus, WedgeBonus))
BOOST_DESCRIBE_STRUCT(GetDailySpinBoardResult, (BaseSlotsResult),
                      (DailySpinBoard, NewCoins, AwardedCoins, TotalWheelWedeges))
BOOST_DESCRIBE_STRUCT(SlotsPlayerProfileResult, (PlayerProfileResult),
                      (AllocationFrequency, AllocationCoins, HasPurchases, DailyFreeGiftsRemaining,
                       DailySentFreeGiftees, SentGiftees, Gifts, UnlockedGameSkins, GameSpecVersion,
                       DailySpinsRemaining, Comps))
BOOST_DESCRIBE_STRUCT(SlotsProcessPurchasesResponse, (ProcessPurchasesResponse),
                      (NewCoins, DailySpinsRemaining))
BOOST_DESCRIBE_STRUCT(SendFreeGiftResult, (BaseSlotsResult), (SentTo, DailyFreeGiftsRemaining))
BOOST_DESCRIBE_STRUCT(BaseClaimFreeGiftsResult, (BaseSlotsResult),
                      (ClaimedGifts, ExpiredGifts, NewCoins, NewPlayerAchievements))
BOOST_DESCRIBE_STRUCT(ClaimFreeGiftsResult, (BaseClaimFreeGiftsResult), (AwardedCoins))
BOOST_DESCRIBE_STRUCT(ClaimDailyEmailGiftResult, (BaseSlotsResult),
                      (AwardCoins, NewCoins, NewPlayerAchievements))
BOOST_DESCRIBE_STRUCT(CreateOpenGiftResult, (BaseSlotsResult), ())
BOOST_DESCRIBE_STRUCT(ClaimOpenGiftResult, (BaseSlotsResult),
                      (GiftId, AwardedCoins, NewCoins, GameSkin, NewPlayerAchievements))
BOOST_DESCRIBE_STRUCT(ChannelChatResult, (BaseSlotsResult), ())
BOOST_DESCRIBE_STRUCT(SubmitMiniGameScoreResult, (BaseSlotsResult), ())
BOOST_DESCRIBE_STRUCT(BaseClaimSlotsTokenGiftsResult, (ClaimTokenGiftsResult), (NewCoins))
BOOST_DESCRIBE_STRUCT(ClaimCoinsTokenGiftsResult, (BaseClaimSlotsTokenGiftsResult), (AwardedCoins))
BOOST_DESCRIBE_STRUCT(ClaimFreeDailySpinTokenGiftsResult, (BaseClaimSlotsTokenGiftsResult), (AwardedSpins))
BOOST_DESCRIBE_STRUCT(ClaimWheelWedgeTokenGiftsResult, (BaseClaimSlotsTokenGiftsResult),
                      (AwardedWheelWedges, TotalWheelWedeges))
BOOST_DESCRIBE_STRUCT(GetCurrentTournamentsResult, (BaseSlotsResult), (Tournaments))
BOOST_DESCRIBE_STRUCT(GetTournamentDetailsResult, (BaseSlotsResult), (Tournament, Players))
BOOST_DESCRIBE_STRUCT(JoinTournamentResult, (BaseSlotsResult),
                      (TournamentId, Score, Credits, NewCoins, TimeRemainingMs, StreakState))
BOOST_DESCRIBE_STRUCT(GetTournamentResultResult, (BaseSlotsResult), (TournamentId, TournamentResult))
BOOST_DESCRIBE_STRUCT(GetTournamentLeaderboardResult, (BaseSlotsResult), (TournamentId, Leaderboard))
BOOST_DESCRIBE_STRUCT(GetPlayerTournamentHistoryResult, (BaseSlotsResult), (Results))
BOOST_DESCRIBE_STRUCT(TournamentChatResult, (BaseSlotsResult), ())

void describeGameContracts() {
    rt::types().add<BaseSlotsRequest>();
    rt::types().add<CollectAllocationRequest>();
    rt::types().add<MetadataCollectAllocationRequest>();
    rt::types().add<GetDailySpinBoardRequest>();
    rt::types().add<MetadataGetDailySpinBoardRequest>();
    rt::types().add<DailySpinRequest>();
    rt::types().add<MetadataDailySpinRequest>();
    rt::types().add<LateFanBonusRequest>();
    rt::types().add<GameEventRequest>();
    rt::types().add<MetadataGameEventRequest>();
    rt::types().add<UpdateClientDrivenAchievementsRequest>();
    rt::types().add<GetPlayerCoinsRequest>();
    rt::types().add<GetPlayerAchievementsRequest>();
    rt::types().add<ChannelChatRequest>();
    rt::types().add<SubmitMiniGameScoreRequest>();
    rt::types().add<BaseSendFreeGiftRequest>();
    rt::types().add<SendFreeGiftRequest>();
    rt::types().add<SendFreeGift2Request>();
    rt::types().add<ClaimFreeGiftsRequest>();
    rt::types().add<ClaimDailyEmailGiftRequest>();
    rt::types().add<CreateOpenGiftRequest>();
    rt::types().add<ClaimOpenGiftRequest>();
    rt::types().add<GetCurrentTournamentsRequest>();
    rt::types().add<GetTournamentDetailsRequest>();
    rt::types().add<JoinTournamentByGameSkinRequest>();
    rt::types().add<JoinTournamentByIdRequest>();
    rt::types().add<GetTournamentResultRequest>();
    rt::types().add<GetTournamentLeaderboardRequest>();
    rt::types().add<GetPlayerTournamentHistoryRequest>();
    rt::types().add<TournamentGameEventRequest>();
    rt::types().add<TournamentChatRequest>();
    rt::types().add<FetchGlobalBigWinsRequest>();
    rt::types().add<BaseSlotsResult>();
    rt::types().add<GameEventResult>();
    rt::types().add<GameProgressEventResult>();
    rt::types().add<SpinEventResult>();
    rt::types().add<TournamentSpinEventResult>();
    rt::types().add<GetPlayerCoinsResult>();
    rt::types().add<GetPlayerAchievementsResult>();
    rt::types().add<UpdateClientDrivenAchievementsResult>();
    rt::types().add<CollectAllocationResult>();
    rt::types().add<LateFanBonusResult>();
    rt::types().add<DailySpinResult>();
    rt::types().add<GetDailySpinBoardResult>();
    rt::types().add<SlotsPlayerProfileResult>();
    rt::types().add<SlotsProcessPurchasesResponse>();
    rt::types().add<SendFreeGiftResult>();
    rt::types().add<BaseClaimFreeGiftsResult>();
    rt::types().add<ClaimFreeGiftsResult>();
    rt::types().add<ClaimDailyEmailGiftResult>();
    rt::types().add<CreateOpenGiftResult>();
    rt::types().add<ClaimOpenGiftResult>();
    rt::types().add<ChannelChatResult>();
    rt::types().add<SubmitMiniGameScoreResult>();
    rt::types().add<BaseClaimSlotsTokenGiftsResult>();
    rt::types().add<ClaimCoinsTokenGiftsResult>();
    rt::types().add<ClaimFreeDailySpinTokenGiftsResult>();
    rt::types().add<ClaimWheelWedgeTokenGiftsResult>();
    rt::types().add<GetCurrentTournamentsResult>();
    rt::types().add<GetTournamentDetailsResult>();
    rt::types().add<JoinTournamentResult>();
    rt::types().add<GetTournamentResultResult>();
    rt::types().add<GetTournamentLeaderboardResult>();
    rt::types().add<GetPlayerTournamentHistoryResult>();
    rt::types().add<TournamentChatResult>();
}

void registerGameContracts() {
    rt::aliases().add<CollectAllocationRequest>();
    rt::aliases().add<MetadataCollectAllocationRequest>();
    rt::aliases().add<MetadataGetDailySpinBoardRequest>();
    rt::aliases().add<MetadataDailySpinRequest>();
    rt::aliases().add<LateFanBonusRequest>();
    rt::aliases().add<GameEventRequest>();
    rt::aliases().add<MetadataGameEventRequest>();
    rt::aliases().add<UpdateClientDrivenAchievementsRequest>();
    rt::aliases().add<ChannelChatRequest>();
    rt::aliases().add<SubmitMiniGameScoreRequest>();
    rt::aliases().add<SendFreeGiftRequest>();
    rt::aliases().add<ClaimFreeGiftsRequest>();
    rt::aliases().add<ClaimDailyEmailGiftRequest>();
    rt::aliases().add<CreateOpenGiftRequest>();
    rt::aliases().add<ClaimOpenGiftRequest>();
    rt::aliases().add<GameEventResult>();
    rt::aliases().add<GameProgressEventResult>();
    rt::aliases().add<SpinEventResult>();
    rt::aliases().add<TournamentSpinEventResult>();
    rt::aliases().add<GetPlayerCoinsResult>();
    rt::aliases().add<GetPlayerAchievementsResult>();
    rt::aliases().add<UpdateClientDrivenAchievementsResult>();
    rt::aliases().add<CollectAllocationResult>();
    rt::aliases().add<LateFanBonusResult>();
    rt::aliases().add<DailySpinResult>();
    rt::aliases().add<GetDailySpinBoardResult>();
    rt::aliases().add<SlotsPlayerProfileResult>();
    rt::aliases().add<SlotsProcessPurchasesResponse>();
    rt::aliases().add<SendFreeGiftResult>();
    rt::aliases().add<ClaimFreeGiftsResult>();
    rt::aliases().add<ClaimDailyEmailGiftResult>();
    rt::aliases().add<CreateOpenGiftResult>();
    rt::aliases().add<ClaimOpenGiftResult>();
    rt::aliases().add<ChannelChatResult>();
    rt::aliases().add<SubmitMiniGameScoreResult>();
    rt::aliases().add<ClaimCoinsTokenGiftsResult>();
    rt::aliases().add<ClaimFreeDailySpinTokenGiftsResult>();
    rt::aliases().add<ClaimWheelWedgeTokenGiftsResult>();
    rt::aliases().add<GetCurrentTournamentsResult>();
    rt::aliases().add<GetTournamentDetailsResult>();
    rt::aliases().add<JoinTournamentResult>();
    rt::aliases().add<GetTournamentResultResult>();
    rt::aliases().add<GetTournamentLeaderboardResult>();
    rt::aliases().add<GetPlayerTournamentHistoryResult>();
    rt::aliases().add<TournamentChatResult>();
}

}  // namespace kelo
