#include "common/utils/WagerLineHelper.hpp"

#include <gtest/gtest.h>

#include "runtime/object/Error.hpp"

using namespace kelo::WagerLineHelper;

TEST(WagerLines, TravelAsFlags) {
    EXPECT_EQ(createNumberOfCoinsValue(3, 5), "1,1,1,0,0");
    EXPECT_EQ(createNumberOfCoinsValue(1, 1), "1");
    EXPECT_THROW(createNumberOfCoinsValue(0, 5), rt::Error);
    EXPECT_THROW(createNumberOfCoinsValue(1, 0), rt::Error);
    EXPECT_THROW(createNumberOfCoinsValue(6, 5), rt::Error);

    EXPECT_EQ(getNumberOfLinesWagered("1,1,0,0,0"), 2);
    EXPECT_EQ(getNumberOfLinesWagered("1"), 1);
    EXPECT_EQ(getNumberOfLinesWagered("0"), 0);
    EXPECT_THROW(getNumberOfLinesWagered("11"), rt::Error);
    EXPECT_THROW(getNumberOfLinesWagered({}), rt::Error);
}

TEST(WagerLines, OfWebPagesAreASum) {
    for (const char* numbers : {"20", "15,5", "20,0,many"}) EXPECT_EQ(sumOfLines(numbers), 20) << numbers;
    EXPECT_THROW(sumOfLines({}), rt::Error);
}
