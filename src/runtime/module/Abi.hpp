#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 765a7ffaec41eff61269efaeec8decba7645381f
inline constexpr int ABI = 24;

}  // namespace rt::module
