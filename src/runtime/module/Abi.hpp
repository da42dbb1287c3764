#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// aee571c077d25d659c0a31849bd2af01bbb145a6
inline constexpr int ABI = 50;

}  // namespace rt::module
