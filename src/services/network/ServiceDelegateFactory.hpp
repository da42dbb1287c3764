#pragma once
#include "common/contracts/Game.hpp"
#include "services/console/ServerCall.hpp"

// The operations of the game service, in groups. Each function makes a new call, with the player's session and the
// version of the game specification in it; nothing is sent yet.
// Some have no caller in the app, only features to come would: chats, tournaments, scores, free and daily gifts, the board
// and the late bonus of the daily spin, achievements, and the big wins of all players.

namespace kelo {

class ServiceDelegateFactory;

using Delegate = Ref<ServiceDelegate>;

struct AllocationRequestFactory {  // the timed bonus
    ServiceDelegateFactory& factory;
    Delegate collectAllocationRequest(String metadataToken) const;
};

struct FinancialRequestFactory {
    ServiceDelegateFactory& factory;
    Delegate processPurchaseRequest() const;
};

struct GameEventRequestFactory {
    ServiceDelegateFactory& factory;
    Delegate gameEventRequest(List<KeyValue> parameters, String metadataToken = {}) const;
    Delegate updateClientDrivenAchievements(List<KeyCount> achievements) const;
    Delegate getPlayerCoins() const;
    Delegate getPlayerAchievements() const;
};

struct SocialRequestFactory {
    ServiceDelegateFactory& factory;
    Delegate channelChatRequest(String channel, unsigned shard, String message) const;
    Delegate submitMediaGameScore(String instanceId, double score, String memberName, String hash) const;
    Delegate sendFreeGiftRequest(List<Value> targetRequests, String optional1 = {}, String optional2 = {},
                                 String optional3 = {}) const;
    Delegate claimDailyEmailGiftService(String giftId) const;
    Delegate createOpenGiftRequest(String giftId, String hash, String openGiftName) const;
    Delegate claimOpenGiftRequest(String giftId) const;
};

struct DailySpinRequestFactory {
    ServiceDelegateFactory& factory;
    Delegate getDailySpinBoard() const;
    Delegate performSpin(unsigned friendCount, bool isFan, String metadataToken) const;
    Delegate lateFanBonusRequest(int spinIndex) const;
};

struct TournamentRequestFactory {
    ServiceDelegateFactory& factory;
    Delegate getCurrentTournaments() const;
    Delegate getTournamentDetails(String tournamentSlotId) const;
    Delegate joinTournamentBySpec(String tournamentSlotId, List<Value> parameters) const;
    Delegate joinTournamentById(String tournamentId) const;
    Delegate getTournamentResult(String tournamentId) const;
    Delegate getLeaderboard(String tournamentId) const;
    Delegate getPlayerTournamentHistory(unsigned count, Date olderThan) const;
    Delegate gameEventRequest(List<KeyValue> parameters, String tournamentId) const;
    Delegate chatRequest(String tournamentId, String message) const;
};

struct LobbyPromoRequestFactory {
    ServiceDelegateFactory& factory;
    Delegate fetchGlobalBigWins() const;
};

// A service of the lobby's core, made anew at each bootstrap.
class ServiceDelegateFactory : public rt::Object {
public:
    ServiceDelegateFactory(Ref<SessionVO> session, int gameSpecificationVersion)
        : _session(std::move(session)), _gameSpecificationVersion(gameSpecificationVersion) {}

    Delegate createDelegate(std::string method, const Ref<BaseRequest>& request) const;
    void resetSession(Ref<SessionVO> session) { _session = std::move(session); }  // none at a logout

    AllocationRequestFactory allocation() { return {*this}; }
    FinancialRequestFactory financial() { return {*this}; }
    GameEventRequestFactory gameEvent() { return {*this}; }
    SocialRequestFactory social() { return {*this}; }
    DailySpinRequestFactory dailySpin() { return {*this}; }
    TournamentRequestFactory tournaments() { return {*this}; }
    LobbyPromoRequestFactory lobbyPromoRequestFactory() { return {*this}; }

private:
    Ref<SessionVO> _session;
    int _gameSpecificationVersion;
};

}  // namespace kelo
