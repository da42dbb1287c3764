#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 39d18b5650af887d9f25703d15fc006869a5ab49
inline constexpr int ABI = 40;

}  // namespace rt::module
