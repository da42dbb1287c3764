#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// fd73eafc04aa7fa6c5b35a89f1da177a1ce0ae28
inline constexpr int ABI = 49;

}  // namespace rt::module
