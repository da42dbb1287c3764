#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 43cb8f7a95982d14607f439f2339fd598b71923b
inline constexpr int ABI = 46;

}  // namespace rt::module
