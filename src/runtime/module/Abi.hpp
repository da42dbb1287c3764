#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// cff6e4cfdf84ed2fc25949dd84dc3d454f7783a7
inline constexpr int ABI = 47;

}  // namespace rt::module
