#pragma once
#include "runtime/display/Node.hpp"

namespace kit {

// The topmost visible node of that name, or the text that shows these words; none when there is no such.
rt::Node* find(rt::Node& within, std::string_view nameOrText);
rt::Point middleOf(const rt::Node& node);  // on the stage

}  // namespace kit
