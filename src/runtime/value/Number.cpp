#include "runtime/value/Number.hpp"

#include <charconv>
#include <cmath>
#include <cstdlib>
#include <limits>

namespace rt {

namespace {

constexpr double NOT_A_NUMBER = std::numeric_limits<double>::quiet_NaN();
constexpr double WHOLE = 9007199254740992;  // 2^53: a double holds every whole number up to here

bool isDigit(char c) {
    return c >= '0' && c <= '9';
}

// The value of a digit or letter in base 36, or 36 for any other character.
int digitOf(char c) {
    if (isDigit(c)) return c - '0';
    c |= 0x20;
    return c >= 'a' && c <= 'z' ? c - 'a' + 10 : 36;
}

std::string_view trimmed(std::string_view text) {
    constexpr std::string_view BLANKS = " \t\n\v\f\r";
    std::size_t begin = text.find_first_not_of(BLANKS);
    if (begin == text.npos) return {};
    return text.substr(begin, text.find_last_not_of(BLANKS) - begin + 1);
}

bool takeMinus(std::string_view& text) {
    bool minus = text.starts_with('-');
    if (minus || text.starts_with('+')) text.remove_prefix(1);
    return minus;
}

bool takeHexMark(std::string_view& text) {
    if (!text.starts_with("0x") && !text.starts_with("0X")) return false;
    text.remove_prefix(2);
    return true;
}

double takeDigits(std::string_view& text, int base) {
    if (text.empty() || digitOf(text[0]) >= base) return NOT_A_NUMBER;
    double number = 0;
    for (; !text.empty() && digitOf(text[0]) < base; text.remove_prefix(1))
        number = number * base + digitOf(text[0]);
    return number;
}

double hexadecimal(std::string_view text) {
    double number = takeDigits(text, 16);
    return text.empty() ? number : NOT_A_NUMBER;
}

double decimal(std::string_view text) {
    std::size_t point = text.starts_with('.');
    // Without this check, from_chars would accept "inf" and "nan".
    if (text.size() <= point || !isDigit(text[point])) return NOT_A_NUMBER;
    double number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (end != text.data() + text.size()) return NOT_A_NUMBER;
    // When the number is out of range, from_chars gives nothing, but strtod gives 0 or infinity.
    return error == std::errc() ? number : std::strtod(std::string(text).c_str(), nullptr);
}

}  // namespace

std::string numberText(double number) {
    if (number != number) return "NaN";
    if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";
    char buffer[32];
    if (std::abs(number) < WHOLE && number == std::trunc(number))
        return {buffer, std::to_chars(buffer, std::end(buffer), std::int64_t(number)).ptr};

    // to_chars gives the shortest digits, in the form d.ddde+xx. What follows puts the point into its place.
    char* end = std::to_chars(buffer, std::end(buffer), std::abs(number), std::chars_format::scientific).ptr;
    std::string_view written(buffer, end - buffer);
    std::size_t mark = written.find('e');
    int exponent = std::atoi(std::string(written.substr(mark + 1)).c_str());
    std::string digits(written.substr(0, mark));
    std::string sign = number < 0 ? "-" : "";
    if (exponent < -6 || exponent >= 21)
        return sign + digits + (exponent < 0 ? "e-" : "e+") + std::to_string(std::abs(exponent));

    if (digits.size() > 1) digits.erase(1, 1);
    if (exponent < 0) return sign + "0." + std::string(-exponent - 1, '0') + digits;
    std::size_t whole = exponent + 1;
    if (digits.size() <= whole) return sign + digits + std::string(whole - digits.size(), '0');
    return sign + digits.insert(whole, 1, '.');
}

double toNumber(std::string_view text) {
    text = trimmed(text);
    if (text.empty()) return 0;
    bool minus = takeMinus(text);
    double number = takeHexMark(text) ? hexadecimal(text) : decimal(text);
    return minus ? -number : number;
}

double leadingInt(std::string_view text) {
    text = trimmed(text);
    bool minus = takeMinus(text);
    double number = takeDigits(text, takeHexMark(text) ? 16 : 10);
    return minus ? -number : number;
}

std::int32_t wrapped(double number) {
    if (std::abs(number) < 2147483648.0) return std::int32_t(number);
    if (!std::isfinite(number)) return 0;
    double range = 4294967296.0;
    double rest = std::fmod(std::trunc(number), range);
    return std::int32_t(std::uint32_t(rest < 0 ? rest + range : rest));
}

}  // namespace rt
