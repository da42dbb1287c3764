#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// df2d66d8d7f1ee890edf75e3a636eeb0264b3a5d
inline constexpr int ABI = 16;

}  // namespace rt::module
