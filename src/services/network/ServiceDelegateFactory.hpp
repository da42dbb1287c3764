#pragma once
#include "common/contracts/Game.hpp"
#include "services/console/ServiceDelegate.hpp"

// The operations of the game service, in groups. Each function makes a new call, with the player's session and the
// version of the game specification in it. AMFServiceProxy::invoke() sends it.
//
// The app has no feature yet that uses these operations: chats, tournaments, scores, free and daily gifts, the board
// and the late bonus of the daily spin, achievements, and the big wins of all players.

namespace kelo {

class ServiceDelegateFactory;

struct AllocationRequestFactory {  // the timed bonus
    ServiceDelegateFactory& factory;
    Ref<ServiceDelegate> collectAllocationRequest(String metadataToken) const;
};

struct FinancialRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServiceDelegate> processPurchaseRequest() const;
};

struct GameEventRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServiceDelegate> gameEventRequest(List<KeyValue> parameters, String metadataToken = {}) const;
    Ref<ServiceDelegate> updateClientDrivenAchievements(List<KeyCount> achievements) const;
    Ref<ServiceDelegate> getPlayerCoins() const;
    Ref<ServiceDelegate> getPlayerAchievements() const;
};

struct SocialRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServiceDelegate> channelChatRequest(String channel, unsigned shard, String message) const;
    Ref<ServiceDelegate> submitMediaGameScore(String instanceId, double score, String memberName,
                                              String hash) const;
    Ref<ServiceDelegate> sendFreeGiftRequest(List<Value> targetRequests, String optional1 = {},
                                             String optional2 = {}, String optional3 = {}) const;
    Ref<ServiceDelegate> claimDailyEmailGiftService(String giftId) const;
    Ref<ServiceDelegate> createOpenGiftRequest(String giftId, String hash, String openGiftName) const;
    Ref<ServiceDelegate> claimOpenGiftRequest(String giftId) const;
};

struct DailySpinRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServiceDelegate> getDailySpinBoard() const;
    Ref<ServiceDelegate> performSpin(unsigned friendCount, bool isFan, String metadataToken) const;
    Ref<ServiceDelegate> lateFanBonusRequest(int spinIndex) const;
};

struct TournamentRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServiceDelegate> getCurrentTournaments() const;
    Ref<ServiceDelegate> getTournamentDetails(String tournamentSlotId) const;
    Ref<ServiceDelegate> joinTournamentBySpec(String tournamentSlotId, List<Value> parameters) const;
    Ref<ServiceDelegate> joinTournamentById(String tournamentId) const;
    Ref<ServiceDelegate> getTournamentResult(String tournamentId) const;
    Ref<ServiceDelegate> getLeaderboard(String tournamentId) const;
    Ref<ServiceDelegate> getPlayerTournamentHistory(unsigned count, Date olderThan) const;
    Ref<ServiceDelegate> gameEventRequest(List<KeyValue> parameters, String tournamentId) const;
    Ref<ServiceDelegate> chatRequest(String tournamentId, String message) const;
};

struct LobbyPromoRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServiceDelegate> fetchGlobalBigWins() const;
};

// A service of the lobby's core. Each bootstrap replaces it.
class ServiceDelegateFactory : public rt::Object {
public:
    ServiceDelegateFactory(Ref<SessionVO> session, int gameSpecificationVersion)
        : _session(std::move(session)), _gameSpecificationVersion(gameSpecificationVersion) {}

    Ref<ServiceDelegate> createDelegate(std::string method, const Ref<BaseRequest>& request) const;
    void resetSession(Ref<SessionVO> session) { _session = std::move(session); }  // null after a logout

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
