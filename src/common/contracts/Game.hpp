/*
 * Declares what is sent to the game service and what comes back. Requests build on BaseRequest,
 * all but four of them through BaseSlotsRequest, which adds the version of the game specification.
 * Answers start from BaseSlotsResult or from a base in another contract header, and the larger
 * ones are layered, each level adding its fields to those below. The structs hold data only:
 * reflection sees the fields listed in the matching source, so a new field has to be entered there
 * too, and a new struct also needs its place in describeGameContracts.
 */
#pragma once
#include "common/contracts/Envelope.hpp"
#include "common/contracts/GameData.hpp"
#include "common/contracts/Lobby.hpp"
#include "common/contracts/Platform.hpp"
#include "common/contracts/Tournaments.hpp"
#include "runtime/record/Record.hpp"

// The game service. Names are the server's own.

namespace kelo {

struct BaseSlotsRequest : BaseRequest {
    unsigned GameSpecificationVersion = 0;
};

struct CollectAllocationRequest : BaseSlotsRequest {};

// The Metadata forms add a token and nothing else, so code that fills the plain request can fill
// these too.
struct MetadataCollectAllocationRequest : CollectAllocationRequest {
    String MetadataToken;
};

struct GetDailySpinBoardRequest : BaseSlotsRequest {};

struct MetadataGetDailySpinBoardRequest : GetDailySpinBoardRequest {
    String MetadataToken;
};

struct DailySpinRequest : BaseSlotsRequest {
    int FriendCount = 0;
    bool IsFan = false;
};

struct MetadataDailySpinRequest : DailySpinRequest {
    String MetadataToken;
};

struct LateFanBonusRequest : BaseSlotsRequest {
    int SpinIndex = 0;
};

struct GameEventRequest : BaseSlotsRequest {
    // KeyValue holds two strings, so numbers have to be turned into text before they go in.
    List<KeyValue> Parameters;
};

struct MetadataGameEventRequest : GameEventRequest {
    String MetadataToken;
};

struct UpdateClientDrivenAchievementsRequest : BaseSlotsRequest {
    // KeyCount counts in unsigned, so a negative count can't be expressed.
    List<KeyCount> Achievements;
};

struct GetPlayerCoinsRequest : BaseSlotsRequest {};

struct GetPlayerAchievementsRequest : BaseSlotsRequest {};

// Derives from BaseRequest directly and so carries no GameSpecificationVersion, like the mini-game
// score, tournament chat and big wins requests.
struct ChannelChatRequest : BaseRequest {
    String Channel;
    unsigned ChannelShard = 0;
    String Message, Colour;
};

struct SubmitMiniGameScoreRequest : BaseRequest {
    String InstanceId;
    Real Score;
    String Hash, MemberName;
};

struct BaseSendFreeGiftRequest : BaseSlotsRequest {
    String OptionalString1, OptionalString2, OptionalString3;
};

struct SendFreeGiftRequest : BaseSendFreeGiftRequest {
    List<Value> RequestIds;
};

struct SendFreeGift2Request : BaseSendFreeGiftRequest {
    List<Value> TargetRequests;
};

struct ClaimFreeGiftsRequest : BaseSlotsRequest {
    List<Value> GiftIds;
    String Hash;
};

struct ClaimDailyEmailGiftRequest : BaseSlotsRequest {
    String GiftId;
};

// Repeats the three optional strings because it doesn't derive from BaseSendFreeGiftRequest; a
// change there doesn't reach this struct.
struct CreateOpenGiftRequest : BaseSlotsRequest {
    String GiftId, OpenGiftName, Hash, OptionalString1, OptionalString2, OptionalString3;
};

struct ClaimOpenGiftRequest : BaseSlotsRequest {
    String GiftId;
};

struct GetCurrentTournamentsRequest : BaseSlotsRequest {};

struct GetTournamentDetailsRequest : BaseSlotsRequest {
    String GameSkin;
};

struct JoinTournamentByGameSkinRequest : BaseSlotsRequest {
    String GameSkin;
    // Plain values, unlike the Parameters of GameEventRequest, which are KeyValue records.
    List<Value> Parameters;
};

struct JoinTournamentByIdRequest : BaseSlotsRequest {
    String TournamentId;
};

struct GetTournamentResultRequest : BaseSlotsRequest {
    String TournamentId;
};

struct GetTournamentLeaderboardRequest : BaseSlotsRequest {
    String TournamentId;
};

struct GetPlayerTournamentHistoryRequest : BaseSlotsRequest {
    Date OlderThan;
    unsigned Count = 0;
};

struct TournamentGameEventRequest : GameEventRequest {
    String TournamentId;
};

struct TournamentChatRequest : BaseRequest {
    String TournamentId, Message, Colour;
};

struct FetchGlobalBigWinsRequest : BaseRequest {};

// Adds no field of its own, so an empty answer derived from it, such as CreateOpenGiftResult,
// tells only the status fields of BaseResponse.
struct BaseSlotsResult : BaseResponse {};

struct GameEventResult : BaseSlotsResult {
    String RawResponse;
};

struct GameProgressEventResult : GameEventResult {
    List<int> NewPlayerAchievements;
    Real NewCoins, NewXp;
    Ref<LevelUpDetailsVO> LevelUpDetails;
    bool IsWinningSpin = false;
};

// Sits between progress and tournament, so a TournamentSpinEventResult can be handled wherever a
// spin result is expected.
struct SpinEventResult : GameProgressEventResult {
    Real Wager;
    bool IsMaxBet = false, IsBonusGame = false;
    unsigned FreeSpinsRemaining = 0;
    Real WinAmount, GrossWin;
};

struct TournamentSpinEventResult : SpinEventResult {
    String TournamentId;
    Real NewScore, NewCredits, TimeRemainingMs;
    Ref<StreakStateVO> StreakState;
};

struct GetPlayerCoinsResult : BaseSlotsResult {
    Real Coins;
};

struct GetPlayerAchievementsResult : BaseSlotsResult {
    List<int> NewPlayerAchievements;
    Real NewCoins;
};

struct UpdateClientDrivenAchievementsResult : BaseSlotsResult {
    Real NewCoins;
    List<int> NewPlayerAchievements;
};

struct CollectAllocationResult : BaseSlotsResult {
    Real AwardCoins, NewCoins;
    Date NewLastAllocation;
};

struct LateFanBonusResult : BaseSlotsResult {
    // AwardCoins here and AwardedCoins in ClaimFreeGiftsResult are different names, so one reader
    // can't serve both.
    Real AwardCoins, NewCoins;
    List<int> NewPlayerAchievements;
    Real FanBonus;
};

// Takes four fields from LateFanBonusResult; with its own 9 and the 3 of BaseResponse it has 16.
struct DailySpinResult : LateFanBonusResult {
    Real FriendBonus, DaysPlayedBonus;
    int CurrentLoyaltyBonusDay = 0;
    Real TotalBonusWhenVipTierMultiplierApplied, TotalBonusWhenVipPlusMultiplierApplied, SurpriseBonus;
    int SpinIndex = 0;
    Real LevelBonus, WedgeBonus;
};

struct GetDailySpinBoardResult : BaseSlotsResult {
    List<DailySpinFieldVO> DailySpinBoard;
    Real NewCoins, AwardedCoins;
    int TotalWheelWedeges = 0;
};

// Not a BaseSlotsResult, since its base comes from a header included above, before that type
// exists. HasPurchases is also a field of SlotsPlayerProfile, and setting one leaves the other
// alone.
struct SlotsPlayerProfileResult : PlayerProfileResult {
    Real AllocationFrequency, AllocationCoins;
    bool HasPurchases = false;
    int DailyFreeGiftsRemaining = 0;
    List<Value> DailySentFreeGiftees;
    List<SentGifteeGroup> SentGiftees;
    List<Value> Gifts;
    List<String> UnlockedGameSkins;
    unsigned GameSpecVersion = 0;
    int DailySpinsRemaining = 0;
    List<CompVO> Comps;
};

struct SlotsProcessPurchasesResponse : ProcessPurchasesResponse {
    Real NewCoins;
    int DailySpinsRemaining = 0;
};

struct SendFreeGiftResult : BaseSlotsResult {
    List<Value> SentTo;
    int DailyFreeGiftsRemaining = 0;
};

struct BaseClaimFreeGiftsResult : BaseSlotsResult {
    List<Value> ClaimedGifts, ExpiredGifts;
    Real NewCoins;
    List<int> NewPlayerAchievements;
};

struct ClaimFreeGiftsResult : BaseClaimFreeGiftsResult {
    Real AwardedCoins;
};

struct ClaimDailyEmailGiftResult : BaseSlotsResult {
    Real AwardCoins, NewCoins;
    List<int> NewPlayerAchievements;
};

struct CreateOpenGiftResult : BaseSlotsResult {};

struct ClaimOpenGiftResult : BaseSlotsResult {
    String GiftId;
    Real AwardedCoins, NewCoins;
    String GameSkin;
    List<int> NewPlayerAchievements;
};

struct ChannelChatResult : BaseSlotsResult {};

struct SubmitMiniGameScoreResult : BaseSlotsResult {};

// Like the profile and purchase answers, this family is outside BaseSlotsResult, so code written
// for that type doesn't accept it.
struct BaseClaimSlotsTokenGiftsResult : ClaimTokenGiftsResult {
    Real NewCoins;
};

struct ClaimCoinsTokenGiftsResult : BaseClaimSlotsTokenGiftsResult {
    Real AwardedCoins;
};

struct ClaimFreeDailySpinTokenGiftsResult : BaseClaimSlotsTokenGiftsResult {
    int AwardedSpins = 0;
};

struct ClaimWheelWedgeTokenGiftsResult : BaseClaimSlotsTokenGiftsResult {
    // The total is spelled as in GetDailySpinBoardResult, and that spelling is its described name.
    int AwardedWheelWedges = 0, TotalWheelWedeges = 0;
};

struct GetCurrentTournamentsResult : BaseSlotsResult {
    // The list leaves the element type open, whereas GetTournamentDetailsResult fixes it as
    // TournamentVO.
    List<Value> Tournaments;
};

struct GetTournamentDetailsResult : BaseSlotsResult {
    Ref<TournamentVO> Tournament;
    unsigned Players = 0;
};

struct JoinTournamentResult : BaseSlotsResult {
    String TournamentId;
    Real Score, Credits, NewCoins, TimeRemainingMs;
    Ref<StreakStateVO> StreakState;
};

struct GetTournamentResultResult : BaseSlotsResult {
    String TournamentId;
    Ref<TournamentResultVO> TournamentResult;
};

struct GetTournamentLeaderboardResult : BaseSlotsResult {
    String TournamentId;
    Ref<TournamentLeaderboardVO> Leaderboard;
};

struct GetPlayerTournamentHistoryResult : BaseSlotsResult {
    List<Value> Results;
};

struct TournamentChatResult : BaseSlotsResult {};

// Must run after the describers of the other contracts; describeContracts sees to that.
void describeGameContracts();

}  // namespace kelo
