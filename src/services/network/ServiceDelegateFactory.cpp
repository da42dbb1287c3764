#include "services/network/ServiceDelegateFactory.hpp"

namespace kelo {

using rt::make;

Delegate ServiceDelegateFactory::createDelegate(std::string method, const Ref<BaseRequest>& request) const {
    request->Session = _session;
    if (auto game = request.as<BaseSlotsRequest>())
        game->GameSpecificationVersion = _gameSpecificationVersion;
    return make<ServiceDelegate>(std::move(method), request);
}

// ---- Coins and purchases

Delegate AllocationRequestFactory::collectAllocationRequest(String metadataToken) const {
    auto request = make<MetadataCollectAllocationRequest>();
    request->MetadataToken = std::move(metadataToken);
    return factory.createDelegate("MetadataCollectAllocation", request);
}

Delegate FinancialRequestFactory::processPurchaseRequest() const {
    return factory.createDelegate("ProcessPurchases", make<ProcessPurchasesRequest>());
}

// ---- Slots

Delegate GameEventRequestFactory::gameEventRequest(List<KeyValue> parameters, String metadataToken) const {
    auto request = make<MetadataGameEventRequest>();
    request->Parameters = std::move(parameters);
    if (!metadataToken.empty()) request->MetadataToken = std::move(metadataToken);
    return factory.createDelegate("MetadataGameEvent", request);
}

Delegate GameEventRequestFactory::updateClientDrivenAchievements(List<KeyCount> achievements) const {
    auto request = make<UpdateClientDrivenAchievementsRequest>();
    request->Achievements = std::vector(achievements.begin(), achievements.end());  // sent even when empty
    return factory.createDelegate("UpdateClientDrivenAchievements", request);
}

Delegate GameEventRequestFactory::getPlayerCoins() const {
    return factory.createDelegate("GetPlayerCoins", make<GetPlayerCoinsRequest>());
}

Delegate GameEventRequestFactory::getPlayerAchievements() const {
    return factory.createDelegate("GetPlayerAchievements", make<GetPlayerAchievementsRequest>());
}

// ---- Friends

Delegate SocialRequestFactory::channelChatRequest(String channel, unsigned shard, String message) const {
    auto request = make<ChannelChatRequest>();
    request->Channel = std::move(channel);
    request->ChannelShard = shard;
    request->Message = std::move(message);
    return factory.createDelegate("ChannelChat", request);
}

Delegate SocialRequestFactory::submitMediaGameScore(String instanceId, double score, String memberName,
                                                    String hash) const {
    auto request = make<SubmitMiniGameScoreRequest>();
    request->InstanceId = std::move(instanceId);
    request->Score = score;
    request->MemberName = std::move(memberName);
    request->Hash = std::move(hash);
    return factory.createDelegate("SubmitMiniGameScore", request);
}

Delegate SocialRequestFactory::sendFreeGiftRequest(List<Value> targetRequests, String optional1,
                                                   String optional2, String optional3) const {
    auto request = make<SendFreeGift2Request>();
    request->TargetRequests = std::move(targetRequests);
    request->OptionalString1 = std::move(optional1);
    request->OptionalString2 = std::move(optional2);
    request->OptionalString3 = std::move(optional3);
    return factory.createDelegate("SendFreeGift2", request);
}

Delegate SocialRequestFactory::claimDailyEmailGiftService(String giftId) const {
    auto request = make<ClaimDailyEmailGiftRequest>();
    request->GiftId = std::move(giftId);
    return factory.createDelegate("ClaimDailyEmailGift", request);
}

Delegate SocialRequestFactory::createOpenGiftRequest(String giftId, String hash, String openGiftName) const {
    auto request = make<CreateOpenGiftRequest>();
    request->GiftId = std::move(giftId);
    request->Hash = std::move(hash);
    request->OpenGiftName = std::move(openGiftName);
    return factory.createDelegate("CreateOpenGift", request);
}

Delegate SocialRequestFactory::claimOpenGiftRequest(String giftId) const {
    auto request = make<ClaimOpenGiftRequest>();
    request->GiftId = std::move(giftId);
    return factory.createDelegate("ClaimOpenGift", request);
}

// ---- The daily spin

Delegate DailySpinRequestFactory::getDailySpinBoard() const {
    return factory.createDelegate("MetadataGetDailySpinBoard", make<MetadataGetDailySpinBoardRequest>());
}

Delegate DailySpinRequestFactory::performSpin(unsigned friendCount, bool isFan, String metadataToken) const {
    auto request = make<MetadataDailySpinRequest>();
    request->FriendCount = int(friendCount);
    request->IsFan = isFan;
    request->MetadataToken = std::move(metadataToken);
    return factory.createDelegate("MetadataDailySpin", request);
}

Delegate DailySpinRequestFactory::lateFanBonusRequest(int spinIndex) const {
    auto request = make<LateFanBonusRequest>();
    request->SpinIndex = spinIndex;
    return factory.createDelegate("LateFanBonus", request);
}

// ---- Tournaments and promotions

Delegate TournamentRequestFactory::getCurrentTournaments() const {
    return factory.createDelegate("GetCurrentTournaments", make<GetCurrentTournamentsRequest>());
}

Delegate TournamentRequestFactory::getTournamentDetails(String tournamentSlotId) const {
    auto request = make<GetTournamentDetailsRequest>();
    request->GameSkin = std::move(tournamentSlotId);
    return factory.createDelegate("GetTournamentDetails", request);
}

Delegate TournamentRequestFactory::joinTournamentBySpec(String tournamentSlotId,
                                                        List<Value> parameters) const {
    auto request = make<JoinTournamentByGameSkinRequest>();
    request->GameSkin = std::move(tournamentSlotId);
    request->Parameters = std::move(parameters);
    return factory.createDelegate("JoinTournamentByGameSkin", request);
}

Delegate TournamentRequestFactory::joinTournamentById(String tournamentId) const {
    auto request = make<JoinTournamentByIdRequest>();
    request->TournamentId = std::move(tournamentId);
    return factory.createDelegate("JoinTournamentById", request);
}

Delegate TournamentRequestFactory::getTournamentResult(String tournamentId) const {
    auto request = make<GetTournamentResultRequest>();
    request->TournamentId = std::move(tournamentId);
    return factory.createDelegate("GetTournamentResult", request);
}

Delegate TournamentRequestFactory::getLeaderboard(String tournamentId) const {
    auto request = make<GetTournamentLeaderboardRequest>();
    request->TournamentId = std::move(tournamentId);
    return factory.createDelegate("GetTournamentLeaderboard", request);
}

Delegate TournamentRequestFactory::getPlayerTournamentHistory(unsigned count, Date olderThan) const {
    auto request = make<GetPlayerTournamentHistoryRequest>();
    request->Count = count;
    request->OlderThan = olderThan;
    return factory.createDelegate("GetPlayerTournamentHistory", request);
}

Delegate TournamentRequestFactory::gameEventRequest(List<KeyValue> parameters, String tournamentId) const {
    auto request = make<TournamentGameEventRequest>();
    request->Parameters = std::move(parameters);
    request->TournamentId = std::move(tournamentId);
    return factory.createDelegate("TournamentGameEvent", request);
}

Delegate TournamentRequestFactory::chatRequest(String tournamentId, String message) const {
    auto request = make<TournamentChatRequest>();
    request->TournamentId = std::move(tournamentId);
    request->Message = std::move(message);
    return factory.createDelegate("TournamentChat", request);
}

Delegate LobbyPromoRequestFactory::fetchGlobalBigWins() const {
    return factory.createDelegate("FetchGlobalBigWins", make<FetchGlobalBigWinsRequest>());
}

}  // namespace kelo
