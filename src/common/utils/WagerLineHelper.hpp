#pragma once
#include <string>

#include "runtime/value/String.hpp"

namespace kelo::WagerLineHelper {

// The bet lines of a spin as the servers read them: "1,1,1,0,0" means that the player bets on three lines of five.
std::string createNumberOfCoinsValue(int numLinesWagered, int numLinesTotal);
int getNumberOfLinesWagered(const rt::String& flags);
int sumOfLines(const rt::String& numbers);  // adds numbers of any size: "20" gives 20

}  // namespace kelo::WagerLineHelper
