#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// ec92fbe2a98e730fa63a022fbf44cee5c8ae55aa
inline constexpr int ABI = 15;

}  // namespace rt::module
