#include "runtime/value/Value.hpp"

#include <gtest/gtest.h>

#include "runtime/value/Number.hpp"

using namespace rt;

namespace {

constexpr double NOT_A_NUMBER = std::numeric_limits<double>::quiet_NaN();

// Compares numbers that may be NaN.
void expectSame(double actual, double expected, const std::string& of) {
    EXPECT_TRUE(actual == expected || (actual != actual && expected != expected))
        << of << ": " << actual << " instead of " << expected;
}

}  // namespace

TEST(Value, Conversions) {
    struct {
        Value value;
        std::int32_t integer;
        double real;
        bool truthy;
        std::string printed;
    } rows[] = {
        {{}, 0, NOT_A_NUMBER, false, "null"},
        {nullptr, 0, 0, false, "null"},
        {true, 1, 1, true, "true"},
        {false, 0, 0, false, "false"},
        {-7, -7, -7, true, "-7"},
        {2.9, 2, 2.9, true, "2.9"},
        {-2.9, -2, -2.9, true, "-2.9"},
        {4294967301.0, 5, 4294967301.0, true, "4294967301"},
        {3000000000u, -1294967296, 3e9, true, "3000000000"},
        {NOT_A_NUMBER, 0, NOT_A_NUMBER, false, "NaN"},
        {std::numeric_limits<double>::infinity(), 0, std::numeric_limits<double>::infinity(), true,
         "Infinity"},
        {" 12.5 ", 12, 12.5, true, " 12.5 "},
        {"0x1F", 31, 31, true, "0x1F"},
        {"", 0, 0, false, ""},
        {"0", 0, 0, true, "0"},
        {"false", 0, NOT_A_NUMBER, true, "false"},
        {"12 coins", 0, NOT_A_NUMBER, true, "12 coins"},
        {"inf", 0, NOT_A_NUMBER, true, "inf"},
        {Value::list({5}), 0, NOT_A_NUMBER, true, "null"},
        {Value::map(), 0, NOT_A_NUMBER, true, "null"},
    };
    for (auto& row : rows) {
        EXPECT_EQ(row.value.toInt(), row.integer) << row.printed;
        EXPECT_EQ(row.value.truthy(), row.truthy) << row.printed;
        EXPECT_EQ(row.value.printed(), row.printed);
        expectSame(row.value.toReal(), row.real, row.printed);
    }
}

TEST(Value, NumbersAsTexts) {
    struct {
        double number;
        std::string text;
    } rows[] = {
        {100000, "100000"},
        {-0.0, "0"},
        {0.1, "0.1"},
        {-1234.5, "-1234.5"},
        {1.5e20, "150000000000000000000"},
        {1e21, "1e+21"},
        {1.25e300, "1.25e+300"},
        {0.000001, "0.000001"},
        {1.5e-7, "1.5e-7"},
    };
    for (auto& row : rows) EXPECT_EQ(numberText(row.number), row.text);
}

TEST(Value, LeadingIntegers) {
    struct {
        std::string text;
        double number;
    } rows[] = {{"12 coins", 12}, {" -3.9", -3}, {"0x10z", 16}, {"coins", NOT_A_NUMBER}, {"", NOT_A_NUMBER}};
    for (auto& row : rows) expectSame(leadingInt(row.text), row.number, row.text);
}

TEST(Value, LooseEquality) {
    Value list = Value::list({1});
    EXPECT_TRUE(looseEquals(5, "5"));
    EXPECT_TRUE(looseEquals(true, 1.0));
    EXPECT_TRUE(looseEquals({}, nullptr));
    EXPECT_FALSE(looseEquals(nullptr, 0));
    EXPECT_FALSE(looseEquals("5", "5.0"));
    EXPECT_FALSE(looseEquals(list, 1));
}

TEST(Value, ListsAndMapsAreShared) {
    Value map = Value::map({{"name", "Ada"}, {"coins", Value::list({1, 2})}});
    Value copy = map;
    copy["coins"].add(3);
    copy.set("name", "Eve").set("level", 4);
    EXPECT_EQ(map, Value::map({{"level", 4.0}, {"coins", Value::list({1, 2, 3})}, {"name", "Eve"}}));
    EXPECT_TRUE(map["coins"][3].isAbsent());
    EXPECT_TRUE(map["coins"][-1].isAbsent());
    EXPECT_TRUE(map["name"]["first"].isAbsent());
    EXPECT_THROW(map["name"].add(1), Error);
}

TEST(Value, LargeMapsKeepTheirOrder) {
    Value map = Value::map();
    for (int i = 0; i < 1000; ++i) map.set("key" + std::to_string(i * 7 % 1000), i);
    map.set("key7", "changed");
    map.erase("key14");

    ASSERT_EQ(map.size(), 999);
    EXPECT_TRUE(map["key14"].isAbsent());
    EXPECT_EQ(map["key21"], Value(3));
    std::vector<std::string> first;
    for (const auto& [key, value] : map.members())
        if (first.size() < 3) first.push_back(key);
    EXPECT_EQ(first, (std::vector<std::string>{"key0", "key7", "key21"}));
}

TEST(Value, AWalkKeepsWhatItWalks) {
    int sum = 0;
    for (const Value& item : Value::map({{"list", Value::list({1, 2, 3})}})["list"].items())
        sum += item.toInt();
    EXPECT_EQ(sum, 6);
}
