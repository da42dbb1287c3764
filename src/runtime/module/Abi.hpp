#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// aa3db7d7f836c2991fa0d824158c8dfc44b1357d
inline constexpr int ABI = 14;

}  // namespace rt::module
