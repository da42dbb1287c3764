#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 8001980af3dafc5b7f3ea6099fb6264745d8b25f
inline constexpr int ABI = 32;

}  // namespace rt::module
