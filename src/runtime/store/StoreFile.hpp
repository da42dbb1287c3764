#pragma once
#include "runtime/file/File.hpp"
#include "runtime/value/Value.hpp"

namespace rt::file {

// Reads a file that holds one map of values. A missing file gives an empty map. So does a damaged one, which is
// renamed and logged as a warning.
Result<Value> readMap(const Path& file);
Failure writeMap(const Path& file, const Value& map);

// For files that the app needs: tells the player why the file can't be read, and ends the app. If the app went on, it
// would replace the file by an empty one.
[[noreturn]] void giveUp(const Error& error);

}  // namespace rt::file
