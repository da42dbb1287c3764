#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// b40f3aa59e27cb783149e0bc476a8f0fb818376f
inline constexpr int ABI = 38;

}  // namespace rt::module
