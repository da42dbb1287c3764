#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 053550295d8937e93434461d2eab4031e29785e6
inline constexpr int ABI = 43;

}  // namespace rt::module
