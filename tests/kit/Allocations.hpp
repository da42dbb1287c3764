#pragma once
#include <cstddef>

namespace kit {

// How often this thread has allocated memory since the program started. Only counts in programs that call this
// function.
std::size_t allocations();

}  // namespace kit
