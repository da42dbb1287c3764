#pragma once
#include "runtime/display/Text.hpp"

namespace rt {

// Reads <b>, <i>, <u>, <br>, <p>, <font color size face> and entities. Other tags are removed, but their content
// stays. Never put text from players into the markup: add it to the result as a run.
std::vector<TextRun> parseMarkup(std::string_view markup, const TextStyle& style);

}  // namespace rt
