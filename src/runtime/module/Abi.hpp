#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// e6a0050f7303eef415b0de1d4f91cd6918bc80f5
inline constexpr int ABI = 8;

}  // namespace rt::module
