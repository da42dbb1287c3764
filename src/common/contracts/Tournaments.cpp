/*
 * Describes the tournament, mini-game and channel message records and registers them in three
 * groups. The descriptors mirror the inheritance of the header, each naming its direct base and
 * listing its own fields alone. describeTournamentsContracts then alternates between
 * describeAnonymous and describeNamed so that a base is handed over before the types derived from
 * it. One record holds a StreakCompletionVO, whose registration belongs to
 * describePlatformContracts.
 */
#include "common/contracts/Tournaments.hpp"

#include "common/contracts/Describe.hpp"

namespace kelo {

// A struct with neither bases to name nor fields is still described, because the descriptors below
// refer to it as their base. rt::Object is not named as a base in any of these lines: a record
// that extends it directly has an empty base list. ChannelSessionAmfvo shows the chain: it lists
// Channel and Data, its base SessionAmfvo adds Bytes, and BaseAmfvo ends the chain with nothing.
BOOST_DESCRIBE_STRUCT(BaseAmfvo, (), ())
BOOST_DESCRIBE_STRUCT(SessionAmfvo, (BaseAmfvo), (Bytes))
BOOST_DESCRIBE_STRUCT(AcknowledgementAmfvo, (BaseAmfvo), ())
BOOST_DESCRIBE_STRUCT(PingAmfvo, (BaseAmfvo), ())
BOOST_DESCRIBE_STRUCT(ChannelAcknowledgementAmfvo, (AcknowledgementAmfvo), (Channel, ChannelShard, Data))
BOOST_DESCRIBE_STRUCT(ChannelSessionAmfvo, (SessionAmfvo), (Channel, Data))
BOOST_DESCRIBE_STRUCT(ChannelRegistrationBroadcastAmfvo, (BaseAmfvo), (Player, Data))
BOOST_DESCRIBE_STRUCT(ChannelDeregistrationBroadcastAmfvo, (BaseAmfvo), (Player))
BOOST_DESCRIBE_STRUCT(TournamentSpecificationVO, (),
                      (GameSkin, BuyInAmount, Admission, Duration, MaxPlayers, PayTable, OnFireEnableCount,
                       OnIceEnableCount, OnIce1Spins, OnIce2Spins, OnIce3Spins, OnIceMaxLives, OnFire1Spins,
                       OnFire2Spins, OnFire3Spins, OnFireMaxLives, ExpectedPlayTime))
BOOST_DESCRIBE_STRUCT(TournamentVO, (),
                      (TournamentId, GameSkin, Start, LastAdmission, End, BuyInAmount, MaxPlayers))
BOOST_DESCRIBE_STRUCT(OpenTournamentVO, (TournamentVO), (NumberOfPlayers))
BOOST_DESCRIBE_STRUCT(TournamentResultVO, (TournamentVO), (Status, PlayerResults))
BOOST_DESCRIBE_STRUCT(TournamentPlayerResultVO, (),
                      (TournamentId, GameSkin, NumberOfPlayers, TournamentEndedAt, CorvaneProfileId,
                       FirstName, ImageUrl, Status, Score, Prize, Bonus, Rank))
BOOST_DESCRIBE_STRUCT(TournamentLeaderboardVO, (), (TournamentId, Players))
BOOST_DESCRIBE_STRUCT(TournamentLeaderboardPlayerVO, (),
                      (CorvaneProfileId, FirstName, ImageUrl, Score, Rank, Level, Credits, StreakState,
                       CountryCode))
BOOST_DESCRIBE_STRUCT(TournamentLeaderboardAmfvo, (BaseAmfvo), (Players))
BOOST_DESCRIBE_STRUCT(TournamentLeaderboardPlayerAmfvo, (BaseAmfvo),
                      (CorvaneProfileId, FirstName, ImageUrl, Score, StreakState, Level, Credits,
                       CountryCode))
BOOST_DESCRIBE_STRUCT(StreakStateVO, (), ())
BOOST_DESCRIBE_STRUCT(BonusStreakStateVO, (StreakStateVO), (Lives, Spins, StreakBonus, TotalStreakBonus))
BOOST_DESCRIBE_STRUCT(OnFireStreakStateVO, (BonusStreakStateVO), ())
BOOST_DESCRIBE_STRUCT(OnIceStreakStateVO, (BonusStreakStateVO), ())
BOOST_DESCRIBE_STRUCT(HotStreakStateVO, (StreakStateVO), (ConsecutiveWins))
BOOST_DESCRIBE_STRUCT(ColdStreakStateVO, (StreakStateVO), (ConsecutiveLosses))
BOOST_DESCRIBE_STRUCT(NeutralStreakStateVO, (StreakStateVO), (StreakCompletion))
BOOST_DESCRIBE_STRUCT(StreakChangeAmfvo, (BaseAmfvo), (Player, StreakState))
BOOST_DESCRIBE_STRUCT(MiniGameAnnouncementAmfvo, (BaseAmfvo), (InstanceId, GameType, StartDelay, ParamsJson))
BOOST_DESCRIBE_STRUCT(MiniGameStartAmfvo, (BaseAmfvo), (InstanceId))
BOOST_DESCRIBE_STRUCT(MiniGameBuildUpAmfvo, (BaseAmfvo), (Message))
BOOST_DESCRIBE_STRUCT(MiniGameCompletionAmfvo, (BaseAmfvo), (InstanceId, Result))
BOOST_DESCRIBE_STRUCT(MiniGameResult, (), (InstanceId, Leaderboard, PrizeWinners))
BOOST_DESCRIBE_STRUCT(LeaderboardInfo, (), (IsTiedFirstPlace))
BOOST_DESCRIBE_STRUCT(PrizeWinner, (), (MemberName, CorvaneProfileId, Prize))
BOOST_DESCRIBE_STRUCT(CurrencyPrize, (), (WinType, Amount, Currency))

void describeTournamentsContracts() {
    // These three are the bases of the message records, and they come first because the next call
    // registers types derived from each of them: PingAmfvo from BaseAmfvo,
    // ChannelAcknowledgementAmfvo from AcknowledgementAmfvo and ChannelSessionAmfvo from
    // SessionAmfvo.
    describeAnonymous<BaseAmfvo, SessionAmfvo, AcknowledgementAmfvo>();
    // Within the list a base also precedes its derived types, as TournamentVO does
    // OpenTournamentVO and TournamentResultVO. StreakStateVO is a base as well, yet it is
    // registered as a named type, unlike BonusStreakStateVO.
    describeNamed<PingAmfvo, ChannelAcknowledgementAmfvo, ChannelSessionAmfvo,
                  ChannelRegistrationBroadcastAmfvo, ChannelDeregistrationBroadcastAmfvo,
                  TournamentSpecificationVO, TournamentVO, OpenTournamentVO, TournamentResultVO,
                  TournamentPlayerResultVO, TournamentLeaderboardVO, TournamentLeaderboardPlayerVO,
                  TournamentLeaderboardAmfvo, TournamentLeaderboardPlayerAmfvo, StreakStateVO,
                  HotStreakStateVO, ColdStreakStateVO, NeutralStreakStateVO, StreakChangeAmfvo,
                  MiniGameAnnouncementAmfvo, MiniGameStartAmfvo, MiniGameBuildUpAmfvo,
                  MiniGameCompletionAmfvo, MiniGameResult, LeaderboardInfo, PrizeWinner, CurrencyPrize>();
    // Has to wait until StreakStateVO, its own base, is through the call above if the order of
    // bases first is to hold.
    describeAnonymous<BonusStreakStateVO>();
    // Split from the long list for the same reason: both types extend BonusStreakStateVO, which
    // has only just been registered.
    describeNamed<OnFireStreakStateVO, OnIceStreakStateVO>();
}

}  // namespace kelo
