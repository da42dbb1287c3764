#pragma once
#include "runtime/display/Text.hpp"

namespace rt {

// Reads <b>, <i>, <u>, <br>, <p>, <font color size face> and entities. Other tags vanish, their content stays. A
// player's own words are added to the result as a run, never to the markup.
std::vector<TextRun> parseMarkup(std::string_view markup, const TextStyle& style);

}  // namespace rt
