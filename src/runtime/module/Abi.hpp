#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 5b44ef1174c00d03e262957c1b5b1b34b6589fa8
inline constexpr int ABI = 10;

}  // namespace rt::module
