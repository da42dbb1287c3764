#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 44c7d06d08bdbbec2ef60c4efb4f495fcd52b1e8
inline constexpr int ABI = 42;

}  // namespace rt::module
