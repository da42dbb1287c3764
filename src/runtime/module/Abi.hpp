#pragma once

namespace rt::module {

// The app refuses slot modules that were built with another ABI number. The number has to rise with every change of a
// class that modules use. tools/check-abi detects such changes by the checksum of the headers below; with --raise it
// enters the next number and the new checksum here.
// a54abed97305e30af00751a9ae984c75a28f70c9
inline constexpr int ABI = 59;

}  // namespace rt::module
