#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// a79fe9c80d8f27cc08c3afc64688bfadced804dc
inline constexpr int ABI = 11;

}  // namespace rt::module
