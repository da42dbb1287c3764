#include "common/utils/Numbers.hpp"

#include <charconv>
#include <cmath>
#include <cstdio>

#include "common/utils/Text.hpp"
#include "runtime/object/Error.hpp"
#include "runtime/value/Number.hpp"

namespace kelo {

std::shared_ptr<const INumberFormatter> NUMBER_FORMATTER_INSTANCE;

namespace {

using Suffixes = std::map<std::string, std::string, std::less<>>;

class NumberFormatterImpl final : public INumberFormatter {
public:
    NumberFormatterImpl(std::string unit, std::string decimal, Suffixes suffixes, std::string otherwise)
        : _unitSeperator(std::move(unit)),
          _decimalSeperator(std::move(decimal)),
          _ordinalSuffixes(std::move(suffixes)),
          _defaultSuffix(std::move(otherwise)) {}

    std::string format(double value, int decimals) const override {
        char fixed[400];  // the largest double has 309 digits before the point
        std::snprintf(fixed, sizeof fixed, "%.*f", decimals, value == 0 ? 0 : value);
        std::string_view text = fixed;
        std::size_t point = std::min(text.find('.'), text.size()), first = text[0] == '-';

        std::string result;
        for (std::size_t i = 0; i < point; ++i) {
            if (i > first && (point - i) % 3 == 0) result += _unitSeperator;
            result += text[i];
        }
        if (point < text.size()) result.append(_decimalSeperator).append(text.substr(point + 1));
        return result;
    }

    std::string getOrdinalSuffix(double number) const override {
        std::string text = rt::numberText(number);
        for (std::size_t length : {2, 1}) {  // two digits first: it is 21st, but 11th
            if (text.size() < length) continue;
            auto found = _ordinalSuffixes.find(std::string_view(text).substr(text.size() - length));
            if (found != _ordinalSuffixes.end()) return found->second;
        }
        return _defaultSuffix;
    }

private:
    std::string _unitSeperator, _decimalSeperator;
    Suffixes _ordinalSuffixes;
    std::string _defaultSuffix;
};

}  // namespace

NumberFormatterBuilder& NumberFormatterBuilder::useEnglishDefaults() {
    _ordinalSuffixes = {{"1", "st"}, {"2", "nd"}, {"3", "rd"}, {"11", "th"}, {"12", "th"}, {"13", "th"}};
    return withUnitSeperator(",").withDecimalSeperator(".").withDefaultOrdinalSuffix("th");
}

NumberFormatterBuilder& NumberFormatterBuilder::withUnitSeperator(std::string text) {
    _unitSeperator = std::move(text);
    _hasUnitSeperator = true;
    return *this;
}

NumberFormatterBuilder& NumberFormatterBuilder::withDecimalSeperator(std::string text) {
    _decimalSeperator = std::move(text);
    _hasDecimalSeperator = true;
    return *this;
}

NumberFormatterBuilder& NumberFormatterBuilder::withOrdinalSuffix(int number, std::string suffix) {
    _ordinalSuffixes[std::to_string(number)] = std::move(suffix);
    return *this;
}

NumberFormatterBuilder& NumberFormatterBuilder::withDefaultOrdinalSuffix(std::string suffix) {
    _defaultSuffix = std::move(suffix);
    return *this;
}

std::shared_ptr<const INumberFormatter> NumberFormatterBuilder::build() const {
    if (!_hasUnitSeperator || !_hasDecimalSeperator) rt::fail(0, "a number formatter needs both separators");
    return std::make_shared<NumberFormatterImpl>(_unitSeperator, _decimalSeperator, _ordinalSuffixes,
                                                 _defaultSuffix);
}

std::string formatNumber(double value, int decimals) {
    return NUMBER_FORMATTER_INSTANCE->format(value, decimals);
}

std::string formatCoins(double hundredths, bool wholeCoins) {
    return wholeCoins ? formatNumber(std::floor(hundredths / 100)) : formatNumber(hundredths / 100, 2);
}

namespace NumberTools {

std::string numberLength(double number, std::size_t length, bool leading) {
    std::string text = rt::numberText(number);
    return leading ? StringUtils::padLeft(text, length, "0") : StringUtils::padRight(text, length, "0");
}

std::string decimalLength(double number, std::size_t places) {
    std::string text = rt::numberText(number);
    std::size_t point = std::min(text.find('.'), text.size());
    std::string fraction = text.substr(std::min(point + 1, text.size()), places);
    return text.substr(0, point) + "." + StringUtils::padRight(fraction, places, "0");
}

}  // namespace NumberTools

unsigned hashToUint(std::string_view colour) {
    constexpr unsigned NO_COLOUR = 0xFF0099;
    if (colour.find('#') == colour.npos) return NO_COLOUR;
    std::string_view digits = colour.substr(1);
    while (digits.ends_with(' ')) digits.remove_suffix(1);
    std::uint64_t number = 0;
    auto [end, fault] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    return fault == std::errc() && end == digits.data() + digits.size() ? unsigned(number) : 0;
}

}  // namespace kelo
