#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// e7b605a3608b2a3099b5c7a76491e4301dfd5d74
inline constexpr int ABI = 36;

}  // namespace rt::module
