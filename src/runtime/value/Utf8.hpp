#pragma once
#include <string>
#include <string_view>

namespace rt {

// Takes the first character off a text. Bytes that are no UTF-8 count as one U+FFFD until the next valid character.
char32_t takeCharacter(std::string_view& text);

void append(std::string& text, char32_t character);

}  // namespace rt
