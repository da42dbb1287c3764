#pragma once
#include "runtime/display/Node.hpp"

namespace kit {

// The topmost visible node that has this name or shows this text, or null.
rt::Node* find(rt::Node& within, std::string_view nameOrText);
rt::Point middleOf(const rt::Node& node);  // on the stage

}  // namespace kit
