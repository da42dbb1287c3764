#include "runtime/value/Utf8.hpp"

#include <gtest/gtest.h>

using namespace rt;

TEST(Utf8, ReadsCharactersAndMarksInvalidBytesOnce) {
    struct Case {
        std::string_view bytes, characters;
    } cases[] = {
        {"a\u00E9\u20AC\U0001F600", "a\u00E9\u20AC\U0001F600"},
        {"a\xFF\xFE\x80z", "a\uFFFDz"},
        {"\xE2\x82", "\uFFFD"},                        // cut off
        {"\xC0\xAF/", "\uFFFD/"},                      // too long for its value
        {"\xED\xA0\x80", "\uFFFD"},                    // half of a surrogate pair
        {"\xF4\x90\x80\x80\xC3\xA9", "\uFFFD\u00E9"},  // beyond the last character
    };
    for (auto [bytes, characters] : cases) {
        std::string read;
        for (std::string_view rest = bytes; !rest.empty();) append(read, takeCharacter(rest));
        EXPECT_EQ(read, characters);
    }
}
