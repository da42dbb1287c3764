#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 981bc0c226af4f0c3ebb82c90706c1cade7b74a5
inline constexpr int ABI = 28;

}  // namespace rt::module
