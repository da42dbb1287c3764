/*
 * Declares data records in three families: messages under BaseAmfvo, tournament records under
 * rt::Object or TournamentVO, and streak states under StreakStateVO. The base classes mostly carry
 * no fields and serve to group the types, and where two records have equal fields the type alone
 * tells them apart. Several lists are declared with generic values even though a fitting record
 * exists, so the field type does not say what an element is.
 */
#pragma once
#include "common/contracts/Platform.hpp"
#include "runtime/record/Record.hpp"

// Tournaments, mini-games and pushed messages. The app reads none of them, but a server's answer that
// contains one can only be decoded if the record is registered. Names are the server's own.

namespace kelo {

// Named ahead because Ref fields mention them before their definitions: MiniGameCompletionAmfvo,
// MiniGameResult and PrizeWinner each hold one.
struct MiniGameResult;
struct LeaderboardInfo;
struct CurrencyPrize;

struct BaseAmfvo : rt::Object {};

struct SessionAmfvo : BaseAmfvo {
    List<Value> Bytes;
};

struct AcknowledgementAmfvo : BaseAmfvo {};

struct PingAmfvo : BaseAmfvo {};

struct ChannelAcknowledgementAmfvo : AcknowledgementAmfvo {
    String Channel;
    unsigned ChannelShard = 0;
    // A list here, whereas the Data of ChannelSessionAmfvo and of
    // ChannelRegistrationBroadcastAmfvo is a single string. Code that handles more than one of
    // these messages cannot treat the field alike.
    List<Value> Data;
};

struct ChannelSessionAmfvo : SessionAmfvo {
    String Channel, Data;
};

struct ChannelRegistrationBroadcastAmfvo : BaseAmfvo {
    String Player, Data;
};

struct ChannelDeregistrationBroadcastAmfvo : BaseAmfvo {
    String Player;
};

struct TournamentSpecificationVO : rt::Object {
    String GameSkin;
    Real BuyInAmount, Admission, Duration;
    unsigned MaxPlayers = 0;
    List<Value> PayTable;
    unsigned OnFireEnableCount = 0, OnIceEnableCount = 0, OnIce1Spins = 0, OnIce2Spins = 0, OnIce3Spins = 0,
             OnIceMaxLives = 0, OnFire1Spins = 0, OnFire2Spins = 0, OnFire3Spins = 0, OnFireMaxLives = 0;
    String ExpectedPlayTime;
};

struct TournamentVO : rt::Object {
    String TournamentId, GameSkin;
    Date Start, LastAdmission, End;
    Real BuyInAmount;
    unsigned MaxPlayers = 0;
};

struct OpenTournamentVO : TournamentVO {
    unsigned NumberOfPlayers = 0;
};

struct TournamentResultVO : TournamentVO {
    String Status;
    List<Value> PlayerResults;
};

// Does not extend TournamentVO but repeats TournamentId and GameSkin, so a player's result can be
// read without the tournament at hand.
struct TournamentPlayerResultVO : rt::Object {
    String TournamentId, GameSkin;
    unsigned NumberOfPlayers = 0;
    Date TournamentEndedAt;
    String CorvaneProfileId, FirstName, ImageUrl, Status;
    Real Score, Prize, Bonus;
    unsigned Rank = 0;
};

struct TournamentLeaderboardVO : rt::Object {
    String TournamentId;
    List<Value> Players;
};

struct TournamentLeaderboardPlayerVO : rt::Object {
    String CorvaneProfileId, FirstName, ImageUrl;
    Real Score;
    unsigned Rank = 0, Level = 0;
    Real Credits;
    String StreakState, CountryCode;
};

struct TournamentLeaderboardAmfvo : BaseAmfvo {
    List<Value> Players;
};

// Has the fields of TournamentLeaderboardPlayerVO except Rank, and extends BaseAmfvo. The types
// are unrelated in C++, so a field added to one does not reach the other.
struct TournamentLeaderboardPlayerAmfvo : BaseAmfvo {
    String CorvaneProfileId, FirstName, ImageUrl;
    Real Score;
    // A string, not one of the StreakStateVO records below. The same holds for StreakChangeAmfvo.
    String StreakState;
    unsigned Level = 0;
    Real Credits;
    String CountryCode;
};

struct StreakStateVO : rt::Object {};

struct BonusStreakStateVO : StreakStateVO {
    unsigned Lives = 0, Spins = 0;
    Real StreakBonus, TotalStreakBonus;
};

// Adds no field to its base and has the same content as OnIceStreakStateVO, so the type is the
// only thing that separates the two states.
struct OnFireStreakStateVO : BonusStreakStateVO {};

struct OnIceStreakStateVO : BonusStreakStateVO {};

struct HotStreakStateVO : StreakStateVO {
    unsigned ConsecutiveWins = 0;
};

struct ColdStreakStateVO : StreakStateVO {
    unsigned ConsecutiveLosses = 0;
};

struct NeutralStreakStateVO : StreakStateVO {
    // Defined in Platform.hpp, which is why this header includes it.
    Ref<StreakCompletionVO> StreakCompletion;
};

struct StreakChangeAmfvo : BaseAmfvo {
    String Player, StreakState;
};

struct MiniGameAnnouncementAmfvo : BaseAmfvo {
    String InstanceId, GameType;
    int StartDelay = 0;
    String ParamsJson;
};

struct MiniGameStartAmfvo : BaseAmfvo {
    String InstanceId;
};

struct MiniGameBuildUpAmfvo : BaseAmfvo {
    String Message;
};

struct MiniGameCompletionAmfvo : BaseAmfvo {
    String InstanceId;
    Ref<MiniGameResult> Result;
};

struct MiniGameResult : rt::Object {
    String InstanceId;
    Ref<LeaderboardInfo> Leaderboard;
    // The elements are generic values, so nothing in this declaration leads to PrizeWinner. That
    // record has to be registered in its own right.
    List<Value> PrizeWinners;
};

struct LeaderboardInfo : rt::Object {
    bool IsTiedFirstPlace = false;
};

struct PrizeWinner : rt::Object {
    String MemberName, CorvaneProfileId;
    Ref<CurrencyPrize> Prize;
};

struct CurrencyPrize : rt::Object {
    String WinType;
    Real Amount;
    String Currency;
};

void describeTournamentsContracts();

}  // namespace kelo
