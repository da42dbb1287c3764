#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 12531f068d5386c71d820e068795541035a1bc88
inline constexpr int ABI = 51;

}  // namespace rt::module
