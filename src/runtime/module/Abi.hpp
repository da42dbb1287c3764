#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// b9b9de1e928b6557d70d8643a81430cc6f8d848e
inline constexpr int ABI = 48;

}  // namespace rt::module
