#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// c2b68d3263d8973d40b08a7ea4380607ba51dd2e
inline constexpr int ABI = 39;

}  // namespace rt::module
