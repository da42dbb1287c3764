#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 43673a112661937ddd2c963f9b32cdfb9a53679d
inline constexpr int ABI = 45;

}  // namespace rt::module
