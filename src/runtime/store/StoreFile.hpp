#pragma once
#include "runtime/file/File.hpp"
#include "runtime/value/Value.hpp"

namespace rt::file {

// A file with one map of values, empty when there is none. What was read and is damaged is set aside, with a warning,
// and reads as empty.
Result<Value> readMap(const Path& file);
Failure writeMap(const Path& file, const Value& map);

// For what the app can't do without: says why it can't be read and ends the app, which would else replace it.
[[noreturn]] void giveUp(const Error& error);

}  // namespace rt::file
