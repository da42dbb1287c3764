#pragma once
#include <exception>
#include <optional>
#include <string>

namespace kelo {

// What a report says about a thrown error.
struct ErrorDetails {
    std::string name, type, message, stack;
    int code = 0;
};
std::optional<ErrorDetails> detailsOf(const std::exception_ptr& thrown);  // none if it is no std::exception

}  // namespace kelo
