#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// cae1af5fe843c67bcd083ba9ce8f8bbbad337071
inline constexpr int ABI = 53;

}  // namespace rt::module
