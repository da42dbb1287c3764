#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 26e8336b89008aad4a5b13fca4a612e086cdd031
inline constexpr int ABI = 41;

}  // namespace rt::module
