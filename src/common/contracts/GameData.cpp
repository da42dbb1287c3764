/*
 * Describes the game specification and the smaller records of the game service, all of them under
 * their class names. Two bases come from elsewhere, PlayerProfile for SlotsPlayerProfile and
 * BaseAmfvo for the two chat records, so the describers that add those have to run before
 * describeGameDataContracts.
 */
#include "common/contracts/GameData.hpp"

#include "common/contracts/Describe.hpp"

namespace kelo {

// The lists have to be kept in step with the header by hand. SlotsCustom and SlotsExtensions have
// neither base nor fields; their entries are there so that the types themselves can be registered.
BOOST_DESCRIBE_STRUCT(SlotsPlayerProfile, (PlayerProfile),
                      (LastAllocation, Coins, Xp, ConsecutiveDaysPlayed, ConsecutiveWins, TournamentHighScore,
                       TotalCollectedWheelWedgesCount, HasPurchases))
BOOST_DESCRIBE_STRUCT(SlotsCustom, (), ())
BOOST_DESCRIBE_STRUCT(SlotsExtensions, (), ())
BOOST_DESCRIBE_STRUCT(FreeGiftVO, (), (GiftId, CoinsAmount, ExpiryDate, Sender))
BOOST_DESCRIBE_STRUCT(GameSpecificationVO, (),
                      (Levels, Achievements, AllocationFrequency, OpenGiftSpecifications, Version,
                       SpinCounterThresholds, IosAssetDownloadLevelOffset, IosAssetCacheExpiry,
                       AndroidAssetDownloadLevelOffset, AndroidAssetCacheExpiry, AdPartnerSpecifications))
BOOST_DESCRIBE_STRUCT(LevelVO, (), (Name, Level, RequiredXp, BonusCoins, AllocationCoins))
BOOST_DESCRIBE_STRUCT(AchievementVO, (),
                      (Index, AchievementType, GameSkin, IsTrophy, Name, Description, BonusCoins, BonusCount,
                       AchievementCategory, AchievementCategorySort, AchievableFrom, AchievableTo, IsHidden))
BOOST_DESCRIBE_STRUCT(OpenGiftSpecificationVO, (),
                      (OpenGiftName, MaxOpenGiftUniqueClaimants, MaxDailyOpenGiftCount, OpenGiftExpiry,
                       CoinsAmount, GameSkin))
BOOST_DESCRIBE_STRUCT(DailySpinFieldVO, (),
                      (SpinIndex, BonusBase, Level, CoinThreshold, P2P, SortOrder, ProfileId,
                       BonusMultiplier))
BOOST_DESCRIBE_STRUCT(AdPartnerSpecificationsVO, (), (AppLovinSpecification))
BOOST_DESCRIBE_STRUCT(AppLovinSpecificationVO, (),
                      (AppLovinLevel, AppLovinNumberOfDeposits, AppLovinDaysSinceInstall,
                       AppLovinDaysSinceLastPlayed, AppLovinDisplaysPerSession, ChartboostDisplaysPerSession))
BOOST_DESCRIBE_STRUCT(LevelUpDetailsVO, (), (OldLevel, NewLevel, BonusCoins))
BOOST_DESCRIBE_STRUCT(ChatAmfvo, (BaseAmfvo), (Message, Colour, Owner))
BOOST_DESCRIBE_STRUCT(ChannelChatAmfvo, (BaseAmfvo), ())

void describeGameDataContracts() {
    // None of these 14 is the base of another, so their order is free. Nested records such as
    // LevelVO are added as well, and VO stays part of their names, whereas LocaleVO and SessionVO
    // are given shorter ones.
    describeNamed<SlotsPlayerProfile, SlotsCustom, SlotsExtensions, FreeGiftVO, GameSpecificationVO, LevelVO,
                  AchievementVO, OpenGiftSpecificationVO, DailySpinFieldVO, AdPartnerSpecificationsVO,
                  AppLovinSpecificationVO, LevelUpDetailsVO, ChatAmfvo, ChannelChatAmfvo>();
}

}  // namespace kelo
