#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 9026cd40ef3db2dd600987bc2839357d5b482ff9
inline constexpr int ABI = 20;

}  // namespace rt::module
