#include "common/utils/Text.hpp"

#include <boost/algorithm/string/predicate.hpp>
#include <boost/algorithm/string/replace.hpp>
#include <boost/algorithm/string/trim.hpp>

namespace kelo {

namespace {

constexpr char DELETE = 127;

bool isBlank(char c) {
    return (c >= 0 && c <= ' ') || c == DELETE;
}

std::string cycled(std::string_view pad, std::size_t length) {
    std::string result;
    for (std::size_t i = 0; i < length && !pad.empty(); ++i) result += pad[i % pad.size()];
    return result;
}

}  // namespace

namespace StringUtils {

std::string_view trimStart(std::string_view text) {
    return boost::trim_left_copy_if(text, isBlank);
}

std::string_view trimEnd(std::string_view text) {
    return boost::trim_right_copy_if(text, isBlank);
}

std::string_view trim(std::string_view text) {
    return boost::trim_copy_if(text, isBlank);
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
    return caseSensitive ? one == other : boost::iequals(one, other);
}

std::string replace(std::string_view text, std::string_view what, std::string_view by) {
    return boost::replace_all_copy(std::string(text), what, by);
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
    return rt::lowerCase(text);
}

std::string toUpperCase(std::string_view text) {
    return rt::upperCase(text);
}

}  // namespace StringTools

}  // namespace kelo
