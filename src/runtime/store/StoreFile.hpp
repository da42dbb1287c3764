#pragma once
#include "runtime/file/File.hpp"
#include "runtime/value/Value.hpp"

namespace rt::file {

// A file with one map of values. A broken one is set aside, with a warning, and reads as empty.
Value readMap(const Path& file);
Failure writeMap(const Path& file, const Value& map);

}  // namespace rt::file
