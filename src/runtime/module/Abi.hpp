#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// e4eab8856def661a256e1fe33fdefd61b7da6813
inline constexpr int ABI = 44;

}  // namespace rt::module
