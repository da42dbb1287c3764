#pragma once
#include <string_view>
#include <utility>

#include "runtime/object/Error.hpp"

namespace kelo {

// Returns the pointer, Ref or optional as it is, or throws an error with the message when it is empty.
template <class T>
T&& checkNotNull(T&& value, std::string_view message = {}) {
    if (!value) rt::fail(0, message);
    return std::forward<T>(value);
}

}  // namespace kelo
