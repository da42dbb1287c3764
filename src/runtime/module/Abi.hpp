#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// ab044b223898e4b8b531a981afac2daa4dad842b
inline constexpr int ABI = 5;

}  // namespace rt::module
