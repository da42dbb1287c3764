#pragma once
#include <array>
#include <stdexcept>
#include <string>
#include <string_view>

namespace rt {

// A fault of code, thrown. The number is part of the contract where callers test it.
struct Error : std::runtime_error {
    Error(int id, const std::string& text);

    std::string stack() const;  // where it was thrown, a line a call; names are looked up only now

    int id;

private:
    std::array<const void*, 24> _frames{};
};

namespace error {
inline constexpr int NULL_REFERENCE = 1009;
inline constexpr int BAD_PICTURE = 2015;  // start-up clears the cached icons on this one
}  // namespace error

[[noreturn]] void fail(int id, std::string_view text);
[[noreturn]] void failNull();

std::string readableName(const char* typeName);  // of a std::type_info

}  // namespace rt
