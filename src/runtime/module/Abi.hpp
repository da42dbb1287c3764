#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 79c9b003aa6d58a74320c0b8ea9bb5c5abab1903
inline constexpr int ABI = 33;

}  // namespace rt::module
