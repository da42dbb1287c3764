#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 5c4f362d5e265cbc21d2c408f8bfc1b367b3cfb0
inline constexpr int ABI = 6;

}  // namespace rt::module
