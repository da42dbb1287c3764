#pragma once
#include <array>
#include <stdexcept>
#include <string>
#include <string_view>

namespace rt {

// The exception that the runtime throws. `id` is one of the numbers below, an errno value for file errors, or 0.
struct Error : std::runtime_error {
    Error(int id, const std::string& text);

    std::string stack() const;  // where it was thrown, one call per line; slow, since it looks up names

    int id;

private:
    std::array<const void*, 24> _frames{};
};

namespace error {
inline constexpr int NULL_REFERENCE = 1009;
inline constexpr int BAD_PICTURE = 2015;  // when start-up fails with it, the cached icons are deleted
}  // namespace error

[[noreturn]] void fail(int id, std::string_view text);
[[noreturn]] void failNull();

std::string readableName(const char* typeName);  // demangles std::type_info::name()

}  // namespace rt
