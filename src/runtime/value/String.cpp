/*
 * Changes letter case byte by byte, so a text keeps its length in bytes.
 */
#include "runtime/value/String.hpp"

#include <cctype>

namespace rt {

std::string lowerCase(std::string_view text) {
    std::string result(text);
    for (char& letter : result) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return result;
}

std::string upperCase(std::string_view text) {
    std::string result(text);
    char before = 0;
    for (char& letter : result) {
        const int byte = static_cast<unsigned char>(letter);
        // "é" is C3 A9 and "É" is C3 89, hence minus 0x20; B7 (÷) and BF (ÿ) have no capital
        // there.
        const bool isAccented = before == '\xC3' && byte >= 0xA0 && byte != 0xB7 && byte != 0xBF;
        before = letter;
        letter = char(isAccented ? byte - 0x20 : std::toupper(byte));
    }
    return result;
}

}  // namespace rt
