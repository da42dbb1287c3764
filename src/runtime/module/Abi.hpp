#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 09bfb14a39147da95da9d87c726f08cf3e65c07d
inline constexpr int ABI = 54;

}  // namespace rt::module
