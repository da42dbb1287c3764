#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// af09cb1ad676901a017c0ba4903f9e25127afd2f
inline constexpr int ABI = 22;

}  // namespace rt::module
