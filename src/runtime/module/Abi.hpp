#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// a9b92c9d2ebb82e5b44765de2be73956fa1fe939
inline constexpr int ABI = 37;

}  // namespace rt::module
