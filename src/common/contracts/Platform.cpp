/*
 * Describes the purchase, reward and token gift records and registers them all through one
 * describeNamed call. It follows the same scheme as the lobby contracts: first the metadata for
 * each struct, then a function that passes the types on. PlayerProfile, which a purchase response
 * refers to, is not registered here but by describeLobbyContracts, so decoding such a response
 * relies on both functions having run.
 */
#include "common/contracts/Platform.hpp"

#include "common/contracts/Describe.hpp"

namespace kelo {

// Requests with no fields of their own still need a descriptor, with an empty member list, so that
// the link to BaseRequest is recorded.
BOOST_DESCRIBE_STRUCT(ProcessPurchasesRequest, (BaseRequest), ())
BOOST_DESCRIBE_STRUCT(ProcessPurchasesResponse, (BaseResponse), (Purchases, Profile))
BOOST_DESCRIBE_STRUCT(PurchaseVO, (), (TransactionId, PurchaseDate, ItemType, Quantity, IsTest))
BOOST_DESCRIBE_STRUCT(CompVO, (), (CorvaneProfileId, Created, Id, UserName, Reason, Type, Amount, Message))
BOOST_DESCRIBE_STRUCT(GenerateGiftTokenRequest, (BaseRequest), (GiftType))
BOOST_DESCRIBE_STRUCT(GenerateGiftTokenResult, (BaseResponse), (GiftToken))
BOOST_DESCRIBE_STRUCT(SendTokenGiftsRequest, (BaseRequest),
                      (Token, GiftType, TargetRequests, OptionalString1, OptionalString2, OptionalString3))
BOOST_DESCRIBE_STRUCT(SendTokenGiftsResult, (BaseResponse), (SentTo, SentGifteesGroup))
BOOST_DESCRIBE_STRUCT(SentGifteeGroup, (), (GiftGroup, SentGiftees))
BOOST_DESCRIBE_STRUCT(SentGifteesRequest, (BaseRequest), (GiftTypes))
BOOST_DESCRIBE_STRUCT(SentGifteesResult, (BaseResponse), (SentGifteeGroups))
BOOST_DESCRIBE_STRUCT(ClaimTokenGiftsRequest, (BaseRequest), (Type, Gifts))
BOOST_DESCRIBE_STRUCT(ClaimTokenGiftRequest, (BaseRequest), (GiftId, Sender, Token))
BOOST_DESCRIBE_STRUCT(ClaimTokenGiftsResult, (BaseResponse), (ValidSenders, NewPlayerAchievements))
BOOST_DESCRIBE_STRUCT(StreakCompletionVO, (), (TotalStreakBonus))

void describePlatformContracts() {
    // StreakCompletionVO is registered here although a tournament record, NeutralStreakStateVO,
    // refers to it. Removing it from this list would affect that record too.
    describeNamed<ProcessPurchasesRequest, ProcessPurchasesResponse, PurchaseVO, CompVO,
                  GenerateGiftTokenRequest, GenerateGiftTokenResult, SendTokenGiftsRequest,
                  SendTokenGiftsResult, SentGifteeGroup, SentGifteesRequest, SentGifteesResult,
                  ClaimTokenGiftsRequest, ClaimTokenGiftRequest, ClaimTokenGiftsResult, StreakCompletionVO>();
}

}  // namespace kelo
