#include "common/utils/Text.hpp"

#include <gtest/gtest.h>

#include "common/utils/Addresses.hpp"
#include "common/utils/SoftwareVersion.hpp"

using namespace kelo;

TEST(Text, TrimsBlanksAndKeepsEveryLetter) {
    EXPECT_EQ(StringUtils::trim(" \t caf\u00e9 \n"), "caf\u00e9");
    EXPECT_FALSE(StringUtils::isEmpty("\u65e5\u672c"));
    EXPECT_TRUE(StringUtils::isEmpty(" \t\r\n"));
    EXPECT_TRUE(StringUtils::toBoolean(" TruE "));
    EXPECT_FALSE(StringUtils::toBoolean("1"));
}

TEST(Text, PadsByCyclingThePad) {
    EXPECT_EQ(StringUtils::padLeft("7", 2, "0"), "07");
    EXPECT_EQ(StringUtils::padLeft("5", 4, "ab"), "aba5");
    EXPECT_EQ(StringUtils::padRight("ab", 5, "xy"), "abxyx");
    EXPECT_EQ(StringUtils::padLeft("ab", 5, ""), "ab");
    EXPECT_EQ(StringTools::replace("a{x}b{x}{x}", "{x}", "1"), "a1b11");
}

TEST(Versions, CompareByNumbers) {
    struct Case {
        const char *one, *other;
        std::strong_ordering order;
    };
    const Case cases[] = {
        {"2.10.0", "2.9.9", std::strong_ordering::greater}, {"1.2", "1.2.0", std::strong_ordering::equal},
        {"1.2.3.4", "1.2.3", std::strong_ordering::equal},  {"", "0.0.1", std::strong_ordering::less},
        {"3-beta", "3", std::strong_ordering::equal},
    };
    for (const Case& pair : cases)
        EXPECT_EQ(SoftwareVersion(pair.one) <=> SoftwareVersion(pair.other), pair.order) << pair.one;
}

TEST(Addresses, AreTakenApart) {
    MobileURI uri("com.kelo.slots://open/gift?id=a%20b&x=1#top");
    EXPECT_EQ(uri.scheme, "com.kelo.slots");
    EXPECT_EQ(uri.authority, "open");
    EXPECT_EQ(uri.path, "/gift");
    EXPECT_EQ(uri.queryValue("id"), "a b");
    EXPECT_TRUE(uri.queryValue("y").isNone());
    EXPECT_EQ(uri.fragment, "top");
    EXPECT_EQ(MobileURI("h2://a").scheme, "");

    EXPECT_EQ(URLUtils::setUrlProtocol("http://a/b//c"), "https://a/b//c");
    EXPECT_EQ(URLUtils::setUrlProtocol("//a"), "https://a");
    EXPECT_EQ(keloProfileIdToPlatformId("1|2|345"), "345");
}
