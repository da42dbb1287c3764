#pragma once
#include <algorithm>
#include <span>
#include <string_view>

namespace slots {

// Whether one of the reels' strips, such as "J K T P1 P3", has the symbol.
constexpr bool isOn(std::span<const char* const> strips, std::string_view symbol) {
    for (std::string_view strip : strips)
        for (; !strip.empty(); strip.remove_prefix(std::min(strip.find(' '), strip.size() - 1) + 1))
            if (strip.substr(0, strip.find(' ')) == symbol) return true;
    return false;
}

// A symbol in a game's table of pays. The table doesn't compile if none of the game's strips has the symbol.
void noStripHasThisSymbol();
template <const auto& STRIPS>
struct PaidSymbol : std::string_view {
    consteval PaidSymbol(const char* name) : std::string_view(name) {
        if (!isOn(STRIPS, name)) noStripHasThisSymbol();
    }
};

}  // namespace slots
