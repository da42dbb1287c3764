#include "common/utils/Text.hpp"

#include <algorithm>
#include <cctype>

namespace kelo {

namespace {

constexpr char DELETE = 127;

bool isBlank(char c) {
    return (c >= 0 && c <= ' ') || c == DELETE;
}

char upper(char c) {
    return char(std::toupper(static_cast<unsigned char>(c)));
}

std::string cycled(std::string_view pad, std::size_t length) {
    std::string result;
    for (std::size_t i = 0; i < length && !pad.empty(); ++i) result += pad[i % pad.size()];
    return result;
}

}  // namespace

namespace StringUtils {

std::string_view trimStart(std::string_view text) {
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    return text;
}

std::string_view trimEnd(std::string_view text) {
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    return text;
}

std::string_view trim(std::string_view text) {
    return trimStart(trimEnd(text));
}

bool isEmpty(std::string_view text) {
    return trim(text).empty();
}

bool toBoolean(std::string_view text) {
    return StringTools::stringsAreEqual(trim(text), "true", false);
}

std::string repeat(std::string_view text, int count) {
    std::string result;
    for (int i = 0; i < count; ++i) result += text;
    return result;
}

std::string padLeft(std::string_view text, std::size_t length, std::string_view pad) {
    return text.size() < length ? cycled(pad, length - text.size()).append(text) : std::string(text);
}

std::string padRight(std::string_view text, std::size_t length, std::string_view pad) {
    return text.size() < length ? std::string(text) + cycled(pad, length - text.size()) : std::string(text);
}

}  // namespace StringUtils

namespace StringTools {

bool stringsAreEqual(std::string_view one, std::string_view other, bool caseSensitive) {
    if (caseSensitive) return one == other;
    return std::equal(one.begin(), one.end(), other.begin(), other.end(),
                      [](char a, char b) { return upper(a) == upper(b); });
}

std::string replace(std::string_view text, std::string_view what, std::string_view by) {
    if (what.empty()) return std::string(text);
    std::string result;
    for (std::size_t at; (at = text.find(what)) != text.npos; text.remove_prefix(at + what.size()))
        result.append(text.substr(0, at)).append(by);
    return result.append(text);
}

std::string remove(std::string_view text, std::string_view what) {
    return replace(text, what, {});
}

std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    while (!text.empty()) {
        std::size_t end = std::min(text.find(separator), text.size());
        parts.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

std::string toLowerCase(std::string_view text) {
    std::string result(text);
    for (char& letter : result) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return result;
}

std::string toUpperCase(std::string_view text) {
    std::string result(text);
    for (char& letter : result) letter = upper(letter);
    return result;
}

}  // namespace StringTools

}  // namespace kelo
