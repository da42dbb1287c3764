#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// e7b605a3608b2a3099b5c7a76491e4301dfd5d74
inline constexpr int ABI = 36;

}  // namespace rt::module
