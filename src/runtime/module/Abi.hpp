#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 07544c8b574b05250885e0d44982b3ea3e8a6a80
inline constexpr int ABI = 56;

}  // namespace rt::module
