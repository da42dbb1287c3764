#pragma once
#include <chrono>

namespace rt {

// A duration in milliseconds, or a point in time as the duration since a start that the variable's name tells. Write
// `number * 1_s` to make one from a number of seconds, and `time / 1_s` to get that number back. Like a double, an Ms
// is undefined until it gets a value, so initialize each one, if only with `{}`.
using Ms = std::chrono::duration<double, std::milli>;

}  // namespace rt

// Literals such as 1500_ms and 0.35_s, for all namespaces.
constexpr rt::Ms operator""_ms(unsigned long long count) {
    return rt::Ms(double(count));
}
constexpr rt::Ms operator""_ms(long double count) {
    return rt::Ms(double(count));
}
constexpr rt::Ms operator""_s(unsigned long long count) {
    return rt::Ms(double(count) * 1000);
}
constexpr rt::Ms operator""_s(long double count) {
    return rt::Ms(double(count) * 1000);
}
