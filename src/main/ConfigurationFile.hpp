#pragma once
#include "runtime/file/Path.hpp"
#include "runtime/value/Value.hpp"

namespace kelo {

// The app's settings: the file "config" of the install folder, with what the descriptor says of the build. Throws one
// clear message when either is missing or damaged.
rt::Value readConfiguration(const rt::Path& install);

}  // namespace kelo
