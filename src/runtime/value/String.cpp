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
    for (char& letter : result) letter = char(std::toupper(static_cast<unsigned char>(letter)));
    return result;
}

}  // namespace rt
