#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 9a41823203849aea7ba3b41c0a5d4fc00a1de6c7
inline constexpr int ABI = 57;

}  // namespace rt::module
