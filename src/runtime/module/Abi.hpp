#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 42e3ea783445ea606804a2db95556af77a977eef
inline constexpr int ABI = 2;

}  // namespace rt::module
