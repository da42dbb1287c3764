#include "common/utils/Numbers.hpp"

#include <gtest/gtest.h>

#include "common/utils/Dates.hpp"

using namespace kelo;

TEST(Numbers, AreGroupedAndRounded) {
    auto english = NumberFormatterBuilder().useEnglishDefaults().build();
    auto german = NumberFormatterBuilder()
                      .withDecimalSeperator(",")
                      .withUnitSeperator(".")
                      .withDefaultOrdinalSuffix(".")
                      .build();
    struct Case {
        double value;
        int decimals;
        const char *english, *german;
    };
    const Case cases[] = {
        {1234567, 0, "1,234,567", "1.234.567"},
        {1234.5, 2, "1,234.50", "1.234,50"},
        {999, 0, "999", "999"},
        {-123456, 0, "-123,456", "-123.456"},
        {0, 2, "0.00", "0,00"},
        {-0., 0, "0", "0"},
    };
    for (const Case& number : cases) {
        EXPECT_EQ(english->format(number.value, number.decimals), number.english);
        EXPECT_EQ(german->format(number.value, number.decimals), number.german);
    }
    EXPECT_THROW(NumberFormatterBuilder().withDefaultOrdinalSuffix(".").build(), rt::Error);

    std::string ordinals;
    for (int number : {1, 2, 3, 4, 11, 12, 13, 21, 101, 111, 112, 1013})
        ordinals += english->getOrdinalSuffix(number) + " ";
    EXPECT_EQ(ordinals, "st nd rd th th th th st st th th th ");
    EXPECT_EQ(german->getOrdinalSuffix(21), ".");
}

TEST(Numbers, CoinsAreHundredths) {
    NUMBER_FORMATTER_INSTANCE = NumberFormatterBuilder().useEnglishDefaults().build();
    EXPECT_EQ(formatCoins(123456), "1,234");
    EXPECT_EQ(formatCoins(123456, false), "1,234.56");
    EXPECT_EQ(formatCoins(-50), "-1");
    EXPECT_EQ(NumberTools::decimalLength(1.05, 3), "1.050");
    EXPECT_EQ(NumberTools::decimalLength(1.23456, 2), "1.23");
    EXPECT_EQ(NumberTools::decimalLength(2, 2), "2.00");
    EXPECT_EQ(hashToUint("#FF0000"), 0xFF0000u);
    EXPECT_EQ(hashToUint("red"), 0xFF0099u);
    EXPECT_EQ(hashToUint("#"), 0u);
}

TEST(Dates, TravelAsTexts) {
    Date noon = DateUtils::getISO8601Date("2015-03-04T12:30:00Z");
    EXPECT_EQ(noon, Date{1425472200_s});
    EXPECT_EQ(DateUtils::createISO8601Date(noon), "2015-03-04T12:30:00Z");
    EXPECT_EQ(DateFormatConverter::parseGameControlFormat(
                  DateFormatConverter::convertToNxFormat("2015-03-04T12:30:00Z")),
              noon);
    EXPECT_TRUE(DateUtils::getISO8601Date("soon").isNone());
    EXPECT_EQ(DateUtils::createISO8601Date({}), "0001-01-01T00:00:00Z");
    EXPECT_EQ(DateUtils::format("\\d-Y", noon), "d-2015");
    EXPECT_EQ(DateUtils::deltaByUnit(noon, noon + 90 * 60_s, DateUtils::MILLISECONDS_IN_AN_HOUR), 1);

    auto [days, hours, minutes, seconds] = DateUtils::millisecondsToDHMS(90061_s);
    EXPECT_EQ((std::vector{days, hours, minutes, seconds}), (std::vector{1, 1, 1, 1}));
    EXPECT_EQ(DateUtils::millisecondsToDHMS(59999_ms).seconds, 59);
    EXPECT_EQ(DateUtils::formatDateList({1, 2, 0, 5}), "1 d2 h5 s");
}
