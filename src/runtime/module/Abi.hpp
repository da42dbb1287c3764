#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// a6513eab571862a25901e50696d7b4c6be077afc
inline constexpr int ABI = 29;

}  // namespace rt::module
