#pragma once
#include <string>
#include <string_view>

namespace rt {

enum class Level { critical = 1, error = 2, warning = 4, info = 8, debug = 16 };
std::string_view labelOf(Level level);  // such as "WARNING"

// Writes to the target that the app has set, or to stderr as long as there is none.
void log(Level level, std::string_view name, std::string_view text);
void printLine(std::string_view label, std::string_view name, std::string_view text);  // to stderr
using LogTarget = void (*)(Level level, std::string_view name, std::string_view text);
void setLogTarget(LogTarget target);  // null: stderr

// Prepares an address, a response or an event for a log line: masks the values of query parameters and members that
// are named like secrets, and cuts long texts.
std::string quoted(std::string_view text);

}  // namespace rt
