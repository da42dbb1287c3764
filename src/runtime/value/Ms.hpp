#pragma once
#include <chrono>

namespace rt {

// A length of time, or a moment: the time since a beginning that its name tells. A plain number comes in by
// `number * 1_s` and goes out by `time / 1_s`. It needs a first value, if only `{}`: like a number it has none.
using Ms = std::chrono::duration<double, std::milli>;

}  // namespace rt

// 1500_ms, 0.35_s: in all namespaces.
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
