#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 42cc5688c88c44a2d2e74dfa56f044a6bba884ce
inline constexpr int ABI = 13;

}  // namespace rt::module
