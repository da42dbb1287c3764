#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// adb07c3b92d69a813fe4291638f151037bfbe535
inline constexpr int ABI = 34;

}  // namespace rt::module
