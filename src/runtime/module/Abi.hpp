#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// d759d1d228fde617721e115952b8b0c0e075bbac
inline constexpr int ABI = 51;

}  // namespace rt::module
