#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 743ed84e56e7a742c14665c19236a6ce3400f068
inline constexpr int ABI = 23;

}  // namespace rt::module
