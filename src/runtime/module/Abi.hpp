#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// ff09b8beaa952305072710f0538da335de749537
inline constexpr int ABI = 58;

}  // namespace rt::module
