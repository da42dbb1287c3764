#pragma once
#include <string>
#include <string_view>

namespace rt {

enum class Level { critical = 1, error = 2, warning = 4, info = 8, debug = 16 };
std::string_view labelOf(Level level);  // in capitals

// Prints to the error output until the app's own log takes over.
void log(Level level, std::string_view name, std::string_view text);
void printLine(std::string_view label, std::string_view name, std::string_view text);  // there, with the time
using LogTarget = void (*)(Level level, std::string_view name, std::string_view text);
void setLogTarget(LogTarget target);  // none: the error output again

// An address, an answer or an event as a log line may show it: values of query parameters and members that are
// named like secrets are masked, and long texts are cut.
std::string quoted(std::string_view text);

}  // namespace rt
