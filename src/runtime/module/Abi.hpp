#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 9a1281ee8fabf2c9041f62b49c33fd10c464a05e
inline constexpr int ABI = 53;

}  // namespace rt::module
