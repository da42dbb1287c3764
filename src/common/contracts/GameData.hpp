/*
 * Holds the data that describes the game and the player's progress in it. GameSpecificationVO is
 * the root of a small tree: lists of levels, achievements and open gifts, and ad settings reached
 * through two Refs, first AdPartnerSpecificationsVO and then AppLovinSpecificationVO. The other
 * records stand alone or extend a base from the included contract headers.
 */
#pragma once
#include "common/contracts/Lobby.hpp"
#include "common/contracts/Tournaments.hpp"
#include "runtime/record/Record.hpp"

// The game specification and the records inside the game service's answers. Names are the server's own.

namespace kelo {

// GameSpecificationVO and AdPartnerSpecificationsVO use these types above their definitions. That
// works through List and Ref; a direct member would need the full type first.
struct LevelVO;
struct AchievementVO;
struct OpenGiftSpecificationVO;
struct AdPartnerSpecificationsVO;
struct AppLovinSpecificationVO;

struct SlotsPlayerProfile : PlayerProfile {
    Date LastAllocation;
    Real Coins, Xp;
    unsigned ConsecutiveDaysPlayed = 0, ConsecutiveWins = 0;
    Real TournamentHighScore;
    int TotalCollectedWheelWedgesCount = 0;
    bool HasPurchases = false;
};

struct SlotsCustom : rt::Object {};

struct SlotsExtensions : rt::Object {};

struct FreeGiftVO : rt::Object {
    String GiftId;
    Real CoinsAmount;
    Date ExpiryDate;
    String Sender;
};

struct GameSpecificationVO : rt::Object {
    List<LevelVO> Levels;
    List<AchievementVO> Achievements;
    Real AllocationFrequency;
    List<OpenGiftSpecificationVO> OpenGiftSpecifications;
    unsigned Version = 0;
    // Plain values and not a record type, so the declaration doesn't fix what an element is.
    List<Value> SpinCounterThresholds;
    // The two systems have separate fields, so a reader has to choose the pair that fits the
    // device.
    int IosAssetDownloadLevelOffset = 0, IosAssetCacheExpiry = 0, AndroidAssetDownloadLevelOffset = 0,
        AndroidAssetCacheExpiry = 0;
    Ref<AdPartnerSpecificationsVO> AdPartnerSpecifications;
};

struct LevelVO : rt::Object {
    String Name;
    unsigned Level = 0;
    // Only the two coin amounts are set to 0 here; RequiredXp has no initializer, so give it a
    // value when building a level by hand.
    Real RequiredXp, BonusCoins = 0, AllocationCoins = 0;
};

struct AchievementVO : rt::Object {
    unsigned Index = 0;
    String AchievementType, GameSkin;
    bool IsTrophy = false;
    String Name, Description;
    Real BonusCoins = 0, BonusCount = 0;
    unsigned AchievementCategory = 0, AchievementCategorySort = 0;
    Date AchievableFrom, AchievableTo;
    bool IsHidden = false;
};

struct OpenGiftSpecificationVO : rt::Object {
    String OpenGiftName;
    Real MaxOpenGiftUniqueClaimants;
    int MaxDailyOpenGiftCount = 0;
    Real OpenGiftExpiry, CoinsAmount;
    String GameSkin;
};

struct DailySpinFieldVO : rt::Object {
    int SpinIndex = 0;
    Real BonusBase;
    int Level = 0;
    Real CoinThreshold;
    bool P2P = false;
    int SortOrder = 0;
    String ProfileId;
    Real BonusMultiplier;
};

struct AdPartnerSpecificationsVO : rt::Object {
    Ref<AppLovinSpecificationVO> AppLovinSpecification;
};

struct AppLovinSpecificationVO : rt::Object {
    int AppLovinLevel = 0, AppLovinNumberOfDeposits = 0, AppLovinDaysSinceInstall = 0,
        AppLovinDaysSinceLastPlayed = 0, AppLovinDisplaysPerSession = 0, ChartboostDisplaysPerSession = 0;
};

struct LevelUpDetailsVO : rt::Object {
    unsigned OldLevel = 0, NewLevel = 0;
    Real BonusCoins = 0;
};

struct ChatAmfvo : BaseAmfvo {
    String Message, Colour, Owner;
};

// Adds nothing to its base, but is a type, and so a wire name, of its own.
struct ChannelChatAmfvo : BaseAmfvo {};

void describeGameDataContracts();

}  // namespace kelo
