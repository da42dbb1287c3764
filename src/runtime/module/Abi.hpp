#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// b40f3aa59e27cb783149e0bc476a8f0fb818376f
inline constexpr int ABI = 37;

}  // namespace rt::module
