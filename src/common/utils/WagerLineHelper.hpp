#pragma once
#include <string>

#include "runtime/value/String.hpp"

namespace kelo::WagerLineHelper {

// The bet lines of a spin as the servers read them: "1,1,1,0,0" means that the player bets on three lines of five.
int getNumberOfLinesWagered(const rt::String& flags);
int sumOfLines(const rt::String& numbers);  // adds numbers of any size: "20" gives 20
// Nothing in the app calls this yet. It writes the flags for a game that lets the player choose the lines.
std::string createNumberOfCoinsValue(int numLinesWagered, int numLinesTotal);

}  // namespace kelo::WagerLineHelper
