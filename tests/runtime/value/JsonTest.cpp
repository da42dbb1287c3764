#include "runtime/value/Json.hpp"

#include <gtest/gtest.h>

using namespace rt;

TEST(Json, KeepsOrderAndTheLastValueOfARepeatedMember) {
    Value value = json::parse(R"( {"b": [1, 2.50, "x\u00e9\n"], "a": null, "b2": {}, "a": true} )");
    EXPECT_EQ(json::write(value), "{\"b\":[1,2.5,\"x\u00e9\\n\"],\"a\":true,\"b2\":{}}");
    EXPECT_EQ(value["b"][0].kind(), Value::Kind::real);
    EXPECT_EQ(json::write(Value::list({0.0 / 0.0, 100000, Date{5_ms}, "\"\\"})), R"([null,100000,5,"\"\\"])");
}

TEST(Json, CanAlwaysReadWhatItWrote) {
    for (std::string text : {"j`\xda\xe9\x19", "\xe2\x82", "\xed\xa0\x80", "\xc0\xaf"}) {
        Value copy = json::parse(json::write(Value::map({{text, 1}, {"next", text}})));
        EXPECT_NE(copy["next"].text().find("\xef\xbf\xbd"), std::string::npos) << text;
    }
}

TEST(Json, RefusesWhatIsDamagedOrTooDeep) {
    auto nested = [](int depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    for (std::string text : {"", "{", "{\"a\":1", "[1,]", "{} {}", "nul", "\"\xff\"", "[1e999]"})
        EXPECT_THROW(json::parse(text), Error) << text;
    EXPECT_NO_THROW(json::parse(nested(200)));
    EXPECT_THROW(json::parse(nested(201)), Error);
    EXPECT_THROW(json::parse(std::string(1000000, '[')), Error);

    Value circle = Value::list();
    circle.add(circle);
    EXPECT_THROW(json::write(circle), Error);
    circle.erase(0);
}
