#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Conversions between numbers and texts. Servers, skins and the texts on the screen rely on exactly these rules.

namespace rt {

std::string numberText(double number);     // the fewest digits that read back exactly; 100000, not 1e+05
double toNumber(std::string_view text);    // decimal or 0x...; an empty text gives 0, other text NaN
double leadingInt(std::string_view text);  // "12 coins" gives 12; NaN when the text begins with no digits
std::int32_t wrapped(double number);       // rounded toward zero and wrapped to 32 bits; NaN gives 0

}  // namespace rt
