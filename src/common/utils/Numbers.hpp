#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

// Writes numbers as players read them. The app and the servers count coins in hundredths of a coin.

namespace kelo {

class INumberFormatter {
public:
    virtual ~INumberFormatter() = default;
    virtual std::string format(double value, int decimals = 0) const = 0;
    // Nothing in the app calls this yet. It gives the "st" or "nd" that a view appends to a rank.
    virtual std::string getOrdinalSuffix(double number) const = 0;
};

// The formatter for the player's language. Each bootstrap sets it; so does a slot that runs without the lobby.
extern std::shared_ptr<const INumberFormatter> NUMBER_FORMATTER_INSTANCE;

class NumberFormatterBuilder {
public:
    NumberFormatterBuilder& useEnglishDefaults();  // replaces all suffixes
    NumberFormatterBuilder& withUnitSeperator(std::string text);
    NumberFormatterBuilder& withDecimalSeperator(std::string text);
    // The suffix of all numbers that end with `number`, which has one or two digits. Nothing in the app calls this yet:
    // of its languages, only English has several suffixes, and useEnglishDefaults() sets them.
    NumberFormatterBuilder& withOrdinalSuffix(int number, std::string suffix);
    NumberFormatterBuilder& withDefaultOrdinalSuffix(std::string suffix);
    std::shared_ptr<const INumberFormatter> build() const;

private:
    std::string _unitSeperator, _decimalSeperator, _defaultSuffix;
    bool _hasUnitSeperator = false, _hasDecimalSeperator = false;
    std::map<std::string, std::string, std::less<>> _ordinalSuffixes;
};

std::string formatNumber(double value, int decimals = 0);
std::string formatCoins(double hundredths, bool wholeCoins = true);

namespace NumberTools {
std::string numberLength(double number, std::size_t length, bool leading = false);  // padded with zeros
// Nothing in the app calls this yet. It cuts a number after so many decimals, without rounding.
std::string decimalLength(double number, std::size_t places);
}  // namespace NumberTools

unsigned hashToUint(std::string_view colour);  // "#FF0000" gives 0xFF0000

}  // namespace kelo
