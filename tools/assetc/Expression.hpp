#pragma once

#include <map>
#include <string>

namespace assetc {

// Parameters by name. A value that reads as a number counts as one, everything else is text.
using Values = std::map<std::string, std::string, std::less<>>;

// Evaluates an expression with numbers, 'texts', parameters, + - * /, comparisons, ?:, brackets and the functions
// min, max, sin, cos, abs and round. Throws std::invalid_argument with what is wrong.
std::string evaluate(const std::string& expression, const Values& values);

bool isTrue(const std::string& value);

// Replaces every ${expression} of a text by its value.
std::string expand(const std::string& text, const Values& values);

}  // namespace assetc
