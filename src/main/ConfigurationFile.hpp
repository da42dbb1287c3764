#pragma once
#include "runtime/file/Path.hpp"
#include "runtime/value/Value.hpp"

namespace kelo {

// Reads the app's settings: the file "config" of the install folder, and the build's id, version and names from
// "application.xml". Throws if either file is missing or damaged.
rt::Value readConfiguration(const rt::Path& install);

}  // namespace kelo
