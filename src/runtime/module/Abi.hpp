#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// d9ae3e32b3cd49e29ca3e9d62eb2da32a9baca45
inline constexpr int ABI = 12;

}  // namespace rt::module
