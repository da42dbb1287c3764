#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// ed565ad97ec4e9086a9fd226a8fa1b2452e4490d
inline constexpr int ABI = 38;

}  // namespace rt::module
