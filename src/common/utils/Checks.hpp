#pragma once
#include <string_view>
#include <utility>

#include "runtime/object/Error.hpp"

namespace kelo {

// Gives the pointer, reference or optional back, or throws the message when there is nothing in it.
template <class T>
T&& checkNotNull(T&& value, std::string_view message = {}) {
    if (!value) rt::fail(0, message);
    return std::forward<T>(value);
}

}  // namespace kelo
