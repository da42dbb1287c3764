/*
 * Declares the data carried by purchase, reward and token gift calls, with the same split into
 * requests, responses and nested records as the lobby contracts. It builds on Lobby.hpp for
 * PlayerProfile, and Tournaments.hpp builds on it in turn for StreakCompletionVO.
 */
#pragma once
#include "common/contracts/Envelope.hpp"
#include "common/contracts/Lobby.hpp"
#include "runtime/record/Record.hpp"

// Purchases, complimentary rewards and token gifts. Names are the server's own.

namespace kelo {

// These three are named ahead because a Ref or List above their definitions mentions them, for
// example ProcessPurchasesResponse before PurchaseVO.
struct PurchaseVO;
struct SentGifteeGroup;
struct ClaimTokenGiftRequest;

struct ProcessPurchasesRequest : BaseRequest {};

struct ProcessPurchasesResponse : BaseResponse {
    List<PurchaseVO> Purchases;
    Ref<PlayerProfile> Profile;
};

struct PurchaseVO : rt::Object {
    String TransactionId;
    Date PurchaseDate;
    String ItemType;
    // Starts at an explicit 0, as Amount in CompVO does, whereas the Real fields of PlayerProfile
    // are left to the default of Real. Do not drop the initialiser on the assumption that both
    // give the same.
    Real Quantity = 0;
    bool IsTest = false;
};

struct CompVO : rt::Object {
    String CorvaneProfileId;
    Date Created;
    String Id, UserName, Reason, Type;
    Real Amount = 0;
    String Message;
};

struct GenerateGiftTokenRequest : BaseRequest {
    String GiftType;
};

struct GenerateGiftTokenResult : BaseResponse {
    String GiftToken;
};

struct SendTokenGiftsRequest : BaseRequest {
    String Token, GiftType;
    List<KeyValue> TargetRequests;
    String OptionalString1, OptionalString2, OptionalString3;
};

struct SendTokenGiftsResult : BaseResponse {
    List<String> SentTo;
    Ref<SentGifteeGroup> SentGifteesGroup;
};

struct SentGifteeGroup : rt::Object {
    String GiftGroup;
    List<String> SentGiftees;
};

struct SentGifteesRequest : BaseRequest {
    List<Value> GiftTypes;
};

struct SentGifteesResult : BaseResponse {
    List<SentGifteeGroup> SentGifteeGroups;
};

struct ClaimTokenGiftsRequest : BaseRequest {
    String Type;
    // Each element is itself a BaseRequest, so every gift in the list has its own set of the base
    // fields beside those of the enclosing request.
    List<ClaimTokenGiftRequest> Gifts;
};

struct ClaimTokenGiftRequest : BaseRequest {
    String GiftId, Sender, Token;
};

struct ClaimTokenGiftsResult : BaseResponse {
    List<String> ValidSenders;
    List<int> NewPlayerAchievements;
};

struct StreakCompletionVO : rt::Object {
    Real TotalStreakBonus;
};

void describePlatformContracts();

}  // namespace kelo
