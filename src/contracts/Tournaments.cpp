#include "contracts/Tournaments.hpp"

#include "runtime/record/Describe.hpp"

namespace kelo {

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
    rt::types().add<BaseAmfvo>();
    rt::types().add<SessionAmfvo>();
    rt::types().add<AcknowledgementAmfvo>();
    rt::types().add<PingAmfvo>();
    rt::types().add<ChannelAcknowledgementAmfvo>();
    rt::types().add<ChannelSessionAmfvo>();
    rt::types().add<ChannelRegistrationBroadcastAmfvo>();
    rt::types().add<ChannelDeregistrationBroadcastAmfvo>();
    rt::types().add<TournamentSpecificationVO>();
    rt::types().add<TournamentVO>();
    rt::types().add<OpenTournamentVO>();
    rt::types().add<TournamentResultVO>();
    rt::types().add<TournamentPlayerResultVO>();
    rt::types().add<TournamentLeaderboardVO>();
    rt::types().add<TournamentLeaderboardPlayerVO>();
    rt::types().add<TournamentLeaderboardAmfvo>();
    rt::types().add<TournamentLeaderboardPlayerAmfvo>();
    rt::types().add<StreakStateVO>();
    rt::types().add<BonusStreakStateVO>();
    rt::types().add<OnFireStreakStateVO>();
    rt::types().add<OnIceStreakStateVO>();
    rt::types().add<HotStreakStateVO>();
    rt::types().add<ColdStreakStateVO>();
    rt::types().add<NeutralStreakStateVO>();
    rt::types().add<StreakChangeAmfvo>();
    rt::types().add<MiniGameAnnouncementAmfvo>();
    rt::types().add<MiniGameStartAmfvo>();
    rt::types().add<MiniGameBuildUpAmfvo>();
    rt::types().add<MiniGameCompletionAmfvo>();
    rt::types().add<MiniGameResult>();
    rt::types().add<LeaderboardInfo>();
    rt::types().add<PrizeWinner>();
    rt::types().add<CurrencyPrize>();
}

void registerTournamentsContracts() {
    rt::aliases().add<PingAmfvo>();
    rt::aliases().add<ChannelAcknowledgementAmfvo>();
    rt::aliases().add<ChannelSessionAmfvo>();
    rt::aliases().add<ChannelRegistrationBroadcastAmfvo>();
    rt::aliases().add<ChannelDeregistrationBroadcastAmfvo>();
    rt::aliases().add<TournamentSpecificationVO>();
    rt::aliases().add<TournamentVO>();
    rt::aliases().add<OpenTournamentVO>();
    rt::aliases().add<TournamentResultVO>();
    rt::aliases().add<TournamentPlayerResultVO>();
    rt::aliases().add<TournamentLeaderboardVO>();
    rt::aliases().add<TournamentLeaderboardPlayerVO>();
    rt::aliases().add<TournamentLeaderboardAmfvo>();
    rt::aliases().add<TournamentLeaderboardPlayerAmfvo>();
    rt::aliases().add<StreakStateVO>();
    rt::aliases().add<OnFireStreakStateVO>();
    rt::aliases().add<OnIceStreakStateVO>();
    rt::aliases().add<HotStreakStateVO>();
    rt::aliases().add<ColdStreakStateVO>();
    rt::aliases().add<NeutralStreakStateVO>();
    rt::aliases().add<StreakChangeAmfvo>();
    rt::aliases().add<MiniGameAnnouncementAmfvo>();
    rt::aliases().add<MiniGameStartAmfvo>();
    rt::aliases().add<MiniGameBuildUpAmfvo>();
    rt::aliases().add<MiniGameCompletionAmfvo>();
    rt::aliases().add<MiniGameResult>();
    rt::aliases().add<LeaderboardInfo>();
    rt::aliases().add<PrizeWinner>();
    rt::aliases().add<CurrencyPrize>();
}

}  // namespace kelo
