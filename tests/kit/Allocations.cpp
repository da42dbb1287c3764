#include "kit/Allocations.hpp"

#include <dlfcn.h>

static thread_local std::size_t s_allocations = 0;

std::size_t kit::allocations() {
    return s_allocations;
}

// Replaces the operator for the whole program. Passes the call on to the next definition, which may be a sanitizer's.
void* operator new(std::size_t size) {
    static const auto next = reinterpret_cast<void* (*)(std::size_t)>(dlsym(RTLD_NEXT, "_Znwm"));
    ++s_allocations;
    return next(size);
}
