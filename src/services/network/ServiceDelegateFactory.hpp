#pragma once
#include "common/contracts/Game.hpp"
#include "services/console/ServerCall.hpp"

// The operations of the game service, in groups. Each function makes a new call, with the player's session and the
// version of the game specification in it; nothing is sent yet.
// Some have no caller in the app, only features to come would: chats, tournaments, scores, free and daily gifts, the board
// and the late bonus of the daily spin, achievements, and the big wins of all players.

namespace kelo {

class ServiceDelegateFactory;

struct AllocationRequestFactory {  // the timed bonus
    ServiceDelegateFactory& factory;
    Ref<ServerCall> collectAllocationRequest(String metadataToken) const;
};

struct FinancialRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServerCall> processPurchaseRequest() const;
};

struct GameEventRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServerCall> gameEventRequest(List<KeyValue> parameters, String metadataToken = {}) const;
    Ref<ServerCall> updateClientDrivenAchievements(List<KeyCount> achievements) const;
    Ref<ServerCall> getPlayerCoins() const;
    Ref<ServerCall> getPlayerAchievements() const;
};

struct SocialRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServerCall> channelChatRequest(String channel, unsigned shard, String message) const;
    Ref<ServerCall> submitMediaGameScore(String instanceId, double score, String memberName,
                                         String hash) const;
    Ref<ServerCall> sendFreeGiftRequest(List<Value> targetRequests, String optional1 = {},
                                        String optional2 = {}, String optional3 = {}) const;
    Ref<ServerCall> claimDailyEmailGiftService(String giftId) const;
    Ref<ServerCall> createOpenGiftRequest(String giftId, String hash, String openGiftName) const;
    Ref<ServerCall> claimOpenGiftRequest(String giftId) const;
};

struct DailySpinRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServerCall> getDailySpinBoard() const;
    Ref<ServerCall> performSpin(unsigned friendCount, bool isFan, String metadataToken) const;
    Ref<ServerCall> lateFanBonusRequest(int spinIndex) const;
};

struct TournamentRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServerCall> getCurrentTournaments() const;
    Ref<ServerCall> getTournamentDetails(String tournamentSlotId) const;
    Ref<ServerCall> joinTournamentBySpec(String tournamentSlotId, List<Value> parameters) const;
    Ref<ServerCall> joinTournamentById(String tournamentId) const;
    Ref<ServerCall> getTournamentResult(String tournamentId) const;
    Ref<ServerCall> getLeaderboard(String tournamentId) const;
    Ref<ServerCall> getPlayerTournamentHistory(unsigned count, Date olderThan) const;
    Ref<ServerCall> gameEventRequest(List<KeyValue> parameters, String tournamentId) const;
    Ref<ServerCall> chatRequest(String tournamentId, String message) const;
};

struct LobbyPromoRequestFactory {
    ServiceDelegateFactory& factory;
    Ref<ServerCall> fetchGlobalBigWins() const;
};

// A service of the lobby's core, made anew at each bootstrap.
class ServiceDelegateFactory : public rt::Object {
public:
    ServiceDelegateFactory(Ref<SessionVO> session, int gameSpecificationVersion)
        : _session(std::move(session)), _gameSpecificationVersion(gameSpecificationVersion) {}

    Ref<ServerCall> createDelegate(std::string method, const Ref<BaseRequest>& request) const;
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
