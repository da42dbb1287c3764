#pragma once
#include <string>

#include "runtime/value/String.hpp"

namespace kelo::WagerLineHelper {

// The bet lines of a spin as they travel: "1,1,1,0,0" are three of five.
int getNumberOfLinesWagered(const rt::String& flags);
int sumOfLines(const rt::String& numbers);  // where "20" are twenty
// Nothing in the app calls this yet. It writes the flags for a game that lets the player choose the lines.
std::string createNumberOfCoinsValue(int numLinesWagered, int numLinesTotal);

}  // namespace kelo::WagerLineHelper
