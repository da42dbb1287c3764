#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 86a73d137e54d9be48cf10ebe5d3f0a7d46e53b2
inline constexpr int ABI = 1;

}  // namespace rt::module
