#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Numbers and texts, by the rules that servers, skins and players' eyes rely on.

namespace rt {

std::string numberText(double number);     // shortest digits that read back; 100000, not 1e+05
double toNumber(std::string_view text);    // decimal or 0x...; empty gives 0, other text not-a-number
double leadingInt(std::string_view text);  // "12 coins" gives 12; not-a-number when it begins with no digits
std::int32_t wrapped(double number);       // cut toward zero and wrapped to 32 bits; not-a-number gives 0

}  // namespace rt
