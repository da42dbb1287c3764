#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 22d7f307c39df986c6925d9d4fd2e4e6efaae48e
inline constexpr int ABI = 7;

}  // namespace rt::module
