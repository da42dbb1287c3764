#include "services/network/ServiceDelegateFactory.hpp"

namespace kelo {

using rt::make;

Ref<ServiceDelegate> ServiceDelegateFactory::createDelegate(std::string method,
                                                            const Ref<BaseRequest>& request) const {
    request->Session = _session;
    if (auto game = request.as<BaseSlotsRequest>())
        game->GameSpecificationVersion = _gameSpecificationVersion;
    return make<ServiceDelegate>(std::move(method), request);
}

// ---- Coins and purchases

Ref<ServiceDelegate> AllocationRequestFactory::collectAllocationRequest(String metadataToken) const {
    auto request = make<MetadataCollectAllocationRequest>();
    request->MetadataToken = std::move(metadataToken);
    return factory.createDelegate("MetadataCollectAllocation", request);
}

Ref<ServiceDelegate> FinancialRequestFactory::processPurchaseRequest() const {
    return factory.createDelegate("ProcessPurchases", make<ProcessPurchasesRequest>());
}

// ---- Slots

Ref<ServiceDelegate> GameEventRequestFactory::gameEventRequest(List<KeyValue> parameters,
                                                               String metadataToken) const {
    auto request = make<MetadataGameEventRequest>();
    request->Parameters = std::move(parameters);
    if (!metadataToken.empty()) request->MetadataToken = std::move(metadataToken);
    return factory.createDelegate("MetadataGameEvent", request);
}

Ref<ServiceDelegate> GameEventRequestFactory::updateClientDrivenAchievements(
    List<KeyCount> achievements) const {
    auto request = make<UpdateClientDrivenAchievementsRequest>();
    request->Achievements = std::vector(achievements.begin(), achievements.end());  // sent even when empty
    return factory.createDelegate("UpdateClientDrivenAchievements", request);
}

Ref<ServiceDelegate> GameEventRequestFactory::getPlayerCoins() const {
    return factory.createDelegate("GetPlayerCoins", make<GetPlayerCoinsRequest>());
}

Ref<ServiceDelegate> GameEventRequestFactory::getPlayerAchievements() const {
    return factory.createDelegate("GetPlayerAchievements", make<GetPlayerAchievementsRequest>());
}

// ---- Friends

Ref<ServiceDelegate> SocialRequestFactory::channelChatRequest(String channel, unsigned shard,
                                                              String message) const {
    auto request = make<ChannelChatRequest>();
    request->Channel = std::move(channel);
    request->ChannelShard = shard;
    request->Message = std::move(message);
    return factory.createDelegate("ChannelChat", request);
}

Ref<ServiceDelegate> SocialRequestFactory::submitMediaGameScore(String instanceId, double score,
                                                                String memberName, String hash) const {
    auto request = make<SubmitMiniGameScoreRequest>();
    request->InstanceId = std::move(instanceId);
    request->Score = score;
    request->MemberName = std::move(memberName);
    request->Hash = std::move(hash);
    return factory.createDelegate("SubmitMiniGameScore", request);
}

Ref<ServiceDelegate> SocialRequestFactory::sendFreeGiftRequest(List<Value> targetRequests, String optional1,
                                                               String optional2, String optional3) const {
    auto request = make<SendFreeGift2Request>();
    request->TargetRequests = std::move(targetRequests);
    request->OptionalString1 = std::move(optional1);
    request->OptionalString2 = std::move(optional2);
    request->OptionalString3 = std::move(optional3);
    return factory.createDelegate("SendFreeGift2", request);
}

Ref<ServiceDelegate> SocialRequestFactory::claimDailyEmailGiftService(String giftId) const {
    auto request = make<ClaimDailyEmailGiftRequest>();
    request->GiftId = std::move(giftId);
    return factory.createDelegate("ClaimDailyEmailGift", request);
}

Ref<ServiceDelegate> SocialRequestFactory::createOpenGiftRequest(String giftId, String hash,
                                                                 String openGiftName) const {
    auto request = make<CreateOpenGiftRequest>();
    request->GiftId = std::move(giftId);
    request->Hash = std::move(hash);
    request->OpenGiftName = std::move(openGiftName);
    return factory.createDelegate("CreateOpenGift", request);
}

Ref<ServiceDelegate> SocialRequestFactory::claimOpenGiftRequest(String giftId) const {
    auto request = make<ClaimOpenGiftRequest>();
    request->GiftId = std::move(giftId);
    return factory.createDelegate("ClaimOpenGift", request);
}

// ---- The daily spin

Ref<ServiceDelegate> DailySpinRequestFactory::getDailySpinBoard() const {
    return factory.createDelegate("MetadataGetDailySpinBoard", make<MetadataGetDailySpinBoardRequest>());
}

Ref<ServiceDelegate> DailySpinRequestFactory::performSpin(unsigned friendCount, bool isFan,
                                                          String metadataToken) const {
    auto request = make<MetadataDailySpinRequest>();
    request->FriendCount = int(friendCount);
    request->IsFan = isFan;
    request->MetadataToken = std::move(metadataToken);
    return factory.createDelegate("MetadataDailySpin", request);
}

Ref<ServiceDelegate> DailySpinRequestFactory::lateFanBonusRequest(int spinIndex) const {
    auto request = make<LateFanBonusRequest>();
    request->SpinIndex = spinIndex;
    return factory.createDelegate("LateFanBonus", request);
}

// ---- Tournaments and promotions

Ref<ServiceDelegate> TournamentRequestFactory::getCurrentTournaments() const {
    return factory.createDelegate("GetCurrentTournaments", make<GetCurrentTournamentsRequest>());
}

Ref<ServiceDelegate> TournamentRequestFactory::getTournamentDetails(String tournamentSlotId) const {
    auto request = make<GetTournamentDetailsRequest>();
    request->GameSkin = std::move(tournamentSlotId);
    return factory.createDelegate("GetTournamentDetails", request);
}

Ref<ServiceDelegate> TournamentRequestFactory::joinTournamentBySpec(String tournamentSlotId,
                                                                    List<Value> parameters) const {
    auto request = make<JoinTournamentByGameSkinRequest>();
    request->GameSkin = std::move(tournamentSlotId);
    request->Parameters = std::move(parameters);
    return factory.createDelegate("JoinTournamentByGameSkin", request);
}

Ref<ServiceDelegate> TournamentRequestFactory::joinTournamentById(String tournamentId) const {
    auto request = make<JoinTournamentByIdRequest>();
    request->TournamentId = std::move(tournamentId);
    return factory.createDelegate("JoinTournamentById", request);
}

Ref<ServiceDelegate> TournamentRequestFactory::getTournamentResult(String tournamentId) const {
    auto request = make<GetTournamentResultRequest>();
    request->TournamentId = std::move(tournamentId);
    return factory.createDelegate("GetTournamentResult", request);
}

Ref<ServiceDelegate> TournamentRequestFactory::getLeaderboard(String tournamentId) const {
    auto request = make<GetTournamentLeaderboardRequest>();
    request->TournamentId = std::move(tournamentId);
    return factory.createDelegate("GetTournamentLeaderboard", request);
}

Ref<ServiceDelegate> TournamentRequestFactory::getPlayerTournamentHistory(unsigned count,
                                                                          Date olderThan) const {
    auto request = make<GetPlayerTournamentHistoryRequest>();
    request->Count = count;
    request->OlderThan = olderThan;
    return factory.createDelegate("GetPlayerTournamentHistory", request);
}

Ref<ServiceDelegate> TournamentRequestFactory::gameEventRequest(List<KeyValue> parameters,
                                                                String tournamentId) const {
    auto request = make<TournamentGameEventRequest>();
    request->Parameters = std::move(parameters);
    request->TournamentId = std::move(tournamentId);
    return factory.createDelegate("TournamentGameEvent", request);
}

Ref<ServiceDelegate> TournamentRequestFactory::chatRequest(String tournamentId, String message) const {
    auto request = make<TournamentChatRequest>();
    request->TournamentId = std::move(tournamentId);
    request->Message = std::move(message);
    return factory.createDelegate("TournamentChat", request);
}

Ref<ServiceDelegate> LobbyPromoRequestFactory::fetchGlobalBigWins() const {
    return factory.createDelegate("FetchGlobalBigWins", make<FetchGlobalBigWinsRequest>());
}

}  // namespace kelo
