#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 4640de15a1b1391653e39c42f4cbf994ce062d2f
inline constexpr int ABI = 52;

}  // namespace rt::module
