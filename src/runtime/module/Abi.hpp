#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// ffbcc57d9aadd4bb830c5a19bb8adb31ee563caa
inline constexpr int ABI = 35;

}  // namespace rt::module
