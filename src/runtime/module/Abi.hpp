#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 7057ae0ed9e24ae4f968ef1106702e30ac5d1d06
inline constexpr int ABI = 27;

}  // namespace rt::module
