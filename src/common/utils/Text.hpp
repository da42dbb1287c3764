#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "runtime/value/String.hpp"

// Trims, pads, compares and splits texts. Changes of case leave letters outside ASCII as they are.

namespace kelo {

namespace StringUtils {
std::string_view trim(std::string_view text);  // removes white space and control characters
bool isEmpty(std::string_view text);           // also true for blanks only
bool toBoolean(std::string_view text);         // "true" in any case, blanks around it ignored
std::string repeat(std::string_view text, int count);
std::string padLeft(std::string_view text, std::size_t length, std::string_view pad);
std::string padRight(std::string_view text, std::size_t length, std::string_view pad);
// Nothing in the app calls these yet. They trim one end alone.
std::string_view trimStart(std::string_view text);
std::string_view trimEnd(std::string_view text);
}  // namespace StringUtils

namespace StringTools {
bool stringsAreEqual(std::string_view one, std::string_view other, bool caseSensitive);
std::string replace(std::string_view text, std::string_view what, std::string_view by);  // every occurrence
std::string remove(std::string_view text, std::string_view what);
std::vector<std::string> split(std::string_view text, char separator);  // an empty text has no parts
std::string toLowerCase(std::string_view text);
std::string toUpperCase(std::string_view text);
}  // namespace StringTools

namespace TextAlign {
inline constexpr std::string_view LEFT = "left", CENTER = "center", RIGHT = "right", JUSTIFY = "justify";
}

}  // namespace kelo
