#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 0b7fbc89664f4ee61bdcde62371cb319907ac5c0
inline constexpr int ABI = 55;

}  // namespace rt::module
