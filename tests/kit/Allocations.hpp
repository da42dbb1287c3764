#pragma once
#include <cstddef>

namespace kit {

// How often this thread has taken memory so far. A program that asks is counted from its start.
std::size_t allocations();

}  // namespace kit
