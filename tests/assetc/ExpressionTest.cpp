#include "assetc/Expression.hpp"

#include <gtest/gtest.h>

#include <stdexcept>

namespace assetc {
namespace {

const Values values{{"width", "240"}, {"fill", "gold"}, {"pressed", "0"}, {"text", "PLAY NOW"}, {"none", ""}};

TEST(Expression, FillsTexts) {
    const std::pair<const char*, const char*> cases[] = {
        {"plain", "plain"},
        {"a${width}b${fill}", "a240bgold"},
        {"${text}", "PLAY NOW"},
        {"${2+3*4-6/2}", "11"},
        {"${(width-40)/2}", "100"},
        {"${-width+0.5}", "-239.5"},
        {"${width/7}", "34.285714"},
        {"${pressed ? 4 : width > 100 ? 1 : 2}", "1"},
        {"${fill == 'gold' ? 'a' : 'b'}", "a"},
        {"${fill != fill}", "0"},
        {"${1.0 == 1}", "1"},
        {"${min(3,width,2)}${max(1,4)}${round(2.5)}${abs(0-2)}", "2432"},
        {"${round(cos(0)+sin(0))}", "1"},
        {"${none ? 'x' : 'y'}", "y"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(expand(text, values), expected) << text;
}

TEST(Expression, RefusesWhatItCannotRead) {
    for (const char* text : {"${", "${}", "${colour}", "${width width}", "${fill*2}", "${1/0}", "${max()}",
                             "${sinh(1)}", "${(1}", "${'a}", "${1 ? 2}"}) {
        EXPECT_THROW(expand(text, values), std::invalid_argument) << text;
    }
}

}  // namespace
}  // namespace assetc
