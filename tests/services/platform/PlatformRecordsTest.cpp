#include "services/platform/PlatformRecords.hpp"

#include <gtest/gtest.h>

#include "common/utils/Numbers.hpp"
#include "runtime/value/Json.hpp"
#include "services/platform/PlatformType.hpp"

using namespace kelo;
using T = Q9PlatformType;

TEST(PlatformType, KnowsLoginStoreAndOperation) {
    struct Case {
        LoginPlatformType login;
        Q9PaymentPlatform store;
        Q9PlatformType type;
        std::string_view inProfileIds, operation;
    };
    const Case cases[] = {
        {LoginPlatformType::GUEST, Q9PaymentPlatform::AMAZON_APP_STORE, T::GUEST_ANDROID_AMAZON, "Android",
         "DiscoverGuestAndroidAmazon"},
        {LoginPlatformType::GUEST, Q9PaymentPlatform::APPLE_IPAD, T::GUEST_IOS, "Apple", "DiscoverGuestIos"},
        {LoginPlatformType::FACEBOOK, Q9PaymentPlatform::GOOGLE_PLAY, T::FACEBOOK_ANDROID_GOOGLE_PLAY,
         "Facebook", "DiscoverFacebookAndroidGoogle"},
        {LoginPlatformType::HOLLIN, Q9PaymentPlatform::APPLE_IPHONE, T::HOLLIN_IOS, "Hollin",
         "DiscoverHollinIos"},
    };
    for (const Case& each : cases) {
        Q9PlatformType type = getDiscoveryPlatform(each.login, each.store);
        EXPECT_EQ(type, each.type);
        EXPECT_EQ(loginOf(type), each.login);
        EXPECT_EQ(genericPlatformName(type), each.inProfileIds);
        EXPECT_EQ(discoveryMethod(type), each.operation);
    }
    EXPECT_THROW(getDiscoveryPlatform(LoginPlatformType::GUEST, Q9PaymentPlatform::UNKNOWN), rt::Error);
}

TEST(PlatformType, NamesProfiles) {
    PlatformId::setEnvironment("Slots", T::FACEBOOK_IOS);
    EXPECT_THROW(PlatformId::setEnvironment("Sl|ots", T::GUEST_IOS), rt::Error);
    EXPECT_EQ(PlatformId::platformIdToKeloProfileId("2222"), "Slots|Facebook|2222");
}

TEST(PlatformRecords, ReadTheirWords) {
    EXPECT_EQ(viralChannelFromString("gift"), Q9ViralChannelType::GIFT);
    EXPECT_EQ(viralChannelFromString("NULL"), Q9ViralChannelType::OTHER_REQUEST);
    EXPECT_EQ(viralChannelFromString({}), Q9ViralChannelType::NONE);
    EXPECT_EQ(genderFromChar(" f "), Q9GenderType::FEMALE);
    EXPECT_EQ(genderFromChar("x"), Q9GenderType::UNKNOWN);

    auto permissions = UserPermissions::fromGraphResponse(rt::json::parse(
        R"({"data":[{"permission":"email","status":"granted"},{"permission":"user_friends","status":"declined"}]})"));
    EXPECT_TRUE(permissions.hasPermission(UserPermissions::EMAIL));
    EXPECT_FALSE(permissions.hasPermission(UserPermissions::USER_FRIENDS));
}

TEST(PlatformRecords, ShowPrices) {
    NUMBER_FORMATTER_INSTANCE = NumberFormatterBuilder().useEnglishDefaults().build();
    EXPECT_EQ(Currency::getCurrency("SEK").format(5), "5.00 kr");
    EXPECT_EQ(Currency::getCurrency("GBP").format(5), "£5.00");
    EXPECT_EQ(Currency::getCurrency("ZZZ").isoCode(), "US");
}
