#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// a3da26d608fe65a02ffedbf09d155cd53a4eadcd
inline constexpr int ABI = 38;

}  // namespace rt::module
