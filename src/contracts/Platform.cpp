#include "contracts/Platform.hpp"

#include "runtime/record/Describe.hpp"

namespace kelo {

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
    rt::types().add<ProcessPurchasesRequest>();
    rt::types().add<ProcessPurchasesResponse>();
    rt::types().add<PurchaseVO>();
    rt::types().add<CompVO>();
    rt::types().add<GenerateGiftTokenRequest>();
    rt::types().add<GenerateGiftTokenResult>();
    rt::types().add<SendTokenGiftsRequest>();
    rt::types().add<SendTokenGiftsResult>();
    rt::types().add<SentGifteeGroup>();
    rt::types().add<SentGifteesRequest>();
    rt::types().add<SentGifteesResult>();
    rt::types().add<ClaimTokenGiftsRequest>();
    rt::types().add<ClaimTokenGiftRequest>();
    rt::types().add<ClaimTokenGiftsResult>();
    rt::types().add<StreakCompletionVO>();
}

void registerPlatformContracts() {
    rt::aliases().add<ProcessPurchasesRequest>();
    rt::aliases().add<ProcessPurchasesResponse>();
    rt::aliases().add<PurchaseVO>();
    rt::aliases().add<CompVO>();
    rt::aliases().add<GenerateGiftTokenRequest>();
    rt::aliases().add<GenerateGiftTokenResult>();
    rt::aliases().add<SendTokenGiftsRequest>();
    rt::aliases().add<SendTokenGiftsResult>();
    rt::aliases().add<SentGifteeGroup>();
    rt::aliases().add<SentGifteesRequest>();
    rt::aliases().add<SentGifteesResult>();
    rt::aliases().add<ClaimTokenGiftsRequest>();
    rt::aliases().add<ClaimTokenGiftRequest>();
    rt::aliases().add<ClaimTokenGiftsResult>();
    rt::aliases().add<StreakCompletionVO>();
}

}  // namespace kelo
