#include "model/locale/Locale.hpp"

#include <gtest/gtest.h>

using namespace kelo;

TEST(Locale, FillsTokensAndFallsBackToTheKey) {
    Locale& locale = Locale::getInstance();
    locale.addString("level", "Level {level}&#10;of {level}&#10;{other}");
    locale.addString("empty", "");
    locale.addString("hello", "old");
    locale.addString("hello", "Hi %1, %1");

    EXPECT_EQ(gettext("level", {{"level", 5}}), "Level 5\rof 5\r{other}");
    EXPECT_EQ(gettext("level", {{"level", nullptr}}), "Level null\rof null\r{other}");
    EXPECT_EQ(gettext("hello", "Ann"), "Hi Ann, %1");
    EXPECT_EQ(gettext("empty"), "empty");
    EXPECT_EQ(gettext("SELECT ALL"), "SELECT ALL");
    EXPECT_THROW(locale.getString("none"), rt::Error);
    locale.clear();
}
