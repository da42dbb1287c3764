#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// 1bcf3711aabb4aea0bfdcfd94f82341662984c60
inline constexpr int ABI = 52;

}  // namespace rt::module
