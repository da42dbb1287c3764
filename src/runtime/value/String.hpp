#pragma once
#include <string>
#include <string_view>

namespace rt {

// A text that may be none. None reads and compares like an empty text; only isNone() tells the two apart.
class String : public std::string {
public:
    String() = default;
    String(std::nullptr_t) {}
    String(const char* text) : std::string(text), _given(true) {}
    String(std::string_view text) : std::string(text), _given(true) {}
    String(std::string text) : std::string(std::move(text)), _given(true) {}

    bool isNone() const { return !_given && empty(); }

private:
    bool _given = false;
};

std::string lowerCase(std::string_view text);  // letters outside ASCII stay as they are
std::string upperCase(std::string_view text);  // also letters of western Europe, such as "é"

}  // namespace rt
