#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 88010e41adde81c25f9605ee5ba72218f84cfc50
inline constexpr int ABI = 4;

}  // namespace rt::module
