#pragma once
#include <variant>

#include "runtime/object/Error.hpp"

namespace rt {

// What an operation returns that may fail: a value, or the error.
template <class T>
class Result {
public:
    Result(T value) : _state(std::move(value)) {}
    Result(Error error) : _state(std::move(error)) {}

    explicit operator bool() const { return _state.index() == 0; }
    T& operator*() { return value(); }
    const T& operator*() const { return const_cast<Result*>(this)->value(); }
    T* operator->() { return &value(); }
    const T* operator->() const { return &**this; }
    const Error& error() const { return std::get<Error>(_state); }

private:
    T& value() {  // throws the error when there is no value
        if (Error* error = std::get_if<Error>(&_state)) throw *error;
        return *std::get_if<T>(&_state);
    }
    std::variant<T, Error> _state;
};

}  // namespace rt
