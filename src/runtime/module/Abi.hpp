#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// c6eb11a83db6ec9f226aecebc2b662fffb7b5d92
inline constexpr int ABI = 38;

}  // namespace rt::module
