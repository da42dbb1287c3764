#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// e2d701b365ea96afb1ebc30f8d37429d4c9b2f29
inline constexpr int ABI = 6;

}  // namespace rt::module
