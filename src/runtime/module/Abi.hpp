#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 76b11687c04405f780b4161aa9ac337869e805c1
inline constexpr int ABI = 10;

}  // namespace rt::module
