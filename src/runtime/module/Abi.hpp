#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 471cfb65d19071051edbefab9bfd162f4a2dd15b
inline constexpr int ABI = 21;

}  // namespace rt::module
