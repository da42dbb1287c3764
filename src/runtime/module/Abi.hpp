#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// ef587647f06ca6b3520a99f2ae4302d1a09c2a66
inline constexpr int ABI = 49;

}  // namespace rt::module
