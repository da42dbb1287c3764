#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 1daf14898b841541899e7a56457aa8076d70669d
inline constexpr int ABI = 18;

}  // namespace rt::module
