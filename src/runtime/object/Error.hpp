#pragma once
#include <stdexcept>
#include <string>
#include <string_view>

namespace rt {

// The exception that the runtime throws. `id` is one of the numbers below, an errno value for file errors, or 0.
struct Error : std::runtime_error {
    Error(int id, const std::string& text) : std::runtime_error(text), id(id) {}

    int id;
};

namespace error {
inline constexpr int NULL_REFERENCE = 1009;
inline constexpr int BAD_PICTURE = 2015;  // when start-up fails with it, the cached icons are deleted
}  // namespace error

[[noreturn]] void fail(int id, std::string_view text);
[[noreturn]] void failNull();

// The functions that had been called when an exception was thrown, one per line, the innermost first. It is empty if
// the thread has thrown another since. Slow, since it looks up names.
std::string stackOf(const std::exception& error);

// A handler of signals. It ends the program as the signal does by default, but first prints the functions that were
// running, such as those of a game that has crashed or never returns.
void endWithTrace(int signal);
void traceCrashes();  // sets it for the signals of a crash

std::string readableName(const char* typeName);  // demangles std::type_info::name()

}  // namespace rt
