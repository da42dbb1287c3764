#pragma once
#include <exception>
#include <optional>
#include <string>

namespace kelo {

// What a report says of a thrown error.
struct ErrorDetails {
    std::string name, type, message, stack;
    int code = 0;
};
std::optional<ErrorDetails> detailsOf(const std::exception_ptr& thrown);  // none: it was no error object

}  // namespace kelo
