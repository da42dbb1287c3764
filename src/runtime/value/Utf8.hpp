#pragma once
#include <string>
#include <string_view>

namespace rt {

// Removes the first character of a text and returns it. A sequence of invalid bytes counts as one U+FFFD.
char32_t takeCharacter(std::string_view& text);

void append(std::string& text, char32_t character);

}  // namespace rt
