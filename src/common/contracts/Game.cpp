/*
 * Makes the requests and answers of the game service known to the record runtime in two stages.
 * The macros attach base and field lists to the structs at compile time; describeGameContracts
 * then adds the types at run time, some with a wire name and some without. Its three calls follow
 * the inheritance, so their order matters. It also leans on the describers that run earlier:
 * PlayerProfileResult, ProcessPurchasesResponse and ClaimTokenGiftsResult are bases declared in
 * other contract headers, and BaseRequest and BaseResponse come from the envelope. That is why
 * describeContracts runs it last.
 */
#include "common/contracts/Game.hpp"

#include "common/contracts/Describe.hpp"

namespace kelo {

// An entry names the struct, its direct base and only the fields it adds; whoever wants them all
// has to walk up the bases. For TournamentSpinEventResult, 5 fields here, 6 from SpinEventResult,
// 5 from GameProgressEventResult, 1 from GameEventResult, none from BaseSlotsResult and 3 from
// BaseResponse make 20. An entry with an empty list still matters, as it carries the link to the
// base. A wrong field name fails to compile, but a forgotten one doesn't: that field just stays
// undescribed. A member's spelling is also its described name, so renaming the member changes
// both.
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
    // These go first because seven of them are bases of records in the next call:
    // BaseSlotsRequest, GetDailySpinBoardRequest, DailySpinRequest, BaseSendFreeGiftRequest,
    // BaseSlotsResult, BaseClaimFreeGiftsResult and BaseClaimSlotsTokenGiftsResult. Within the
    // list, BaseSlotsRequest has to lead, and BaseSendFreeGiftRequest has to stand before
    // SendFreeGift2Request. Whether a record gets a wire name is settled one by one, not by
    // family: SendFreeGift2Request has none while SendFreeGiftRequest has one, and
    // DailySpinRequest has none while MetadataDailySpinRequest has one. Moving a record between
    // the calls therefore changes how it is sent.
    describeAnonymous<BaseSlotsRequest, GetDailySpinBoardRequest, DailySpinRequest, GetPlayerCoinsRequest,
                      GetPlayerAchievementsRequest, BaseSendFreeGiftRequest, SendFreeGift2Request,
                      GetCurrentTournamentsRequest, GetTournamentDetailsRequest,
                      JoinTournamentByGameSkinRequest, JoinTournamentByIdRequest, GetTournamentResultRequest,
                      GetTournamentLeaderboardRequest, GetPlayerTournamentHistoryRequest,
                      TournamentChatRequest, FetchGlobalBigWinsRequest, BaseSlotsResult,
                      BaseClaimFreeGiftsResult, BaseClaimSlotsTokenGiftsResult>();
    // Order matters inside this list too, since several records build on one another.
    // CollectAllocationRequest and GameEventRequest stand before their Metadata forms;
    // GameEventResult, GameProgressEventResult, SpinEventResult and TournamentSpinEventResult
    // follow their inheritance; LateFanBonusResult precedes DailySpinResult. Keep these runs when
    // adding names: sorted by alphabet, DailySpinResult would come before its base. The answers
    // are all named except the three that serve as bases in the call above, so a new answer
    // belongs here, somewhere after its base.
    describeNamed<CollectAllocationRequest, MetadataCollectAllocationRequest,
                  MetadataGetDailySpinBoardRequest, MetadataDailySpinRequest, LateFanBonusRequest,
                  GameEventRequest, MetadataGameEventRequest, UpdateClientDrivenAchievementsRequest,
                  ChannelChatRequest, SubmitMiniGameScoreRequest, SendFreeGiftRequest, ClaimFreeGiftsRequest,
                  ClaimDailyEmailGiftRequest, CreateOpenGiftRequest, ClaimOpenGiftRequest, GameEventResult,
                  GameProgressEventResult, SpinEventResult, TournamentSpinEventResult, GetPlayerCoinsResult,
                  GetPlayerAchievementsResult, UpdateClientDrivenAchievementsResult, CollectAllocationResult,
                  LateFanBonusResult, DailySpinResult, GetDailySpinBoardResult, SlotsPlayerProfileResult,
                  SlotsProcessPurchasesResponse, SendFreeGiftResult, ClaimFreeGiftsResult,
                  ClaimDailyEmailGiftResult, CreateOpenGiftResult, ClaimOpenGiftResult, ChannelChatResult,
                  SubmitMiniGameScoreResult, ClaimCoinsTokenGiftsResult, ClaimFreeDailySpinTokenGiftsResult,
                  ClaimWheelWedgeTokenGiftsResult, GetCurrentTournamentsResult, GetTournamentDetailsResult,
                  JoinTournamentResult, GetTournamentResultResult, GetTournamentLeaderboardResult,
                  GetPlayerTournamentHistoryResult, TournamentChatResult>();
    // Gets no wire name, like the first group, yet can't join it: its base GameEventRequest is
    // only added by the call just above. It is the one record here that needs a third call for the
    // sake of order.
    describeAnonymous<TournamentGameEventRequest>();
}

}  // namespace kelo
