#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// e367b9bdf833c274c2ee82f3aab5ccc05b549907
inline constexpr int ABI = 9;

}  // namespace rt::module
