#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

// Numbers as players read them. Amounts of coins travel as whole hundredths of a coin.

namespace kelo {

class INumberFormatter {
public:
    virtual ~INumberFormatter() = default;
    virtual std::string format(double value, int decimals = 0) const = 0;
    // Nothing in the app calls this yet. It gives the "st" or "nd" that a view appends to a rank.
    virtual std::string getOrdinalSuffix(double number) const = 0;
};

// Of the player's language: each bootstrap sets it, and a slot started without a lobby.
extern std::shared_ptr<const INumberFormatter> NUMBER_FORMATTER_INSTANCE;

class NumberFormatterBuilder {
public:
    NumberFormatterBuilder& useEnglishDefaults();  // replaces all suffixes
    NumberFormatterBuilder& withUnitSeperator(std::string text);
    NumberFormatterBuilder& withDecimalSeperator(std::string text);
    // For numbers that end with this one, of one digit or two. Nothing in the app calls it yet: of its languages, only
    // English has several suffixes, and useEnglishDefaults() sets them.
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
std::string numberLength(double number, std::size_t length, bool leading = false);  // filled up with zeros
// Nothing in the app calls this yet. It writes a number with so many decimals, cut and not rounded.
std::string decimalLength(double number, std::size_t places);
}  // namespace NumberTools

unsigned hashToUint(std::string_view colour);  // "#FF0000"

}  // namespace kelo
