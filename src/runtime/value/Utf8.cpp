/*
 * Reads and writes single characters of UTF-8 text. Reading goes through decode(), which reports
 * damage as length 0, and takeCharacter() turns that into one U+FFFD. Both directions share
 * isCharacter(), so neither lets a surrogate through.
 */
#include "runtime/value/Utf8.hpp"

#include <cstdint>

namespace rt {

namespace {

constexpr char32_t INVALID = 0xFFFD;

std::size_t lengthAfter(std::uint8_t lead) {
    if (lead < 0x80) return 1;
    // C0 and C1 could only begin overlong forms, and leads above F4 exceed U+10FFFF.
    if (lead < 0xC2 || lead > 0xF4) return 0;
    return lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
}

bool isCharacter(char32_t code) {
    return code < 0xD800 || (code > 0xDFFF && code <= 0x10FFFF);
}

// The length of the valid character that a text begins with, or 0.
std::size_t decode(std::string_view text, char32_t& character) {
    static constexpr char32_t SMALLEST[] = {0, 0, 0x80, 0x800, 0x10000};  // indexed by length
    std::uint8_t lead = text[0];
    std::size_t length = lengthAfter(lead);
    if (length <= 1) {
        character = lead;
        return length;
    }
    if (text.size() < length) return 0;

    char32_t code = lead & (0x7F >> length);
    for (std::uint8_t byte : text.substr(1, length - 1)) {
        if ((byte & 0xC0) != 0x80) return 0;
        code = code << 6 | (byte & 0x3F);
    }
    character = code;
    return code >= SMALLEST[length] && isCharacter(code) ? length : 0;
}

}  // namespace

// The text must not be empty, since decode() reads its first byte unchecked.
char32_t takeCharacter(std::string_view& text) {
    char32_t character;
    if (std::size_t length = decode(text, character)) {
        text.remove_prefix(length);
        return character;
    }
    // Skips at least one byte, then stops where a valid character begins.
    do text.remove_prefix(1);
    while (!text.empty() && !decode(text, character));
    return INVALID;
}

void append(std::string& text, char32_t character) {
    if (!isCharacter(character)) character = INVALID;
    if (character < 0x80) {
        text += char(character);
        return;
    }
    int following = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    // The cast keeps the low byte: for "é" (E9) 0x3FC0 | 3 becomes C3, and A9 follows.
    text += char(0x7F80 >> following | character >> 6 * following);
    while (following--) text += char(0x80 | (character >> 6 * following & 0x3F));
}

}  // namespace rt
