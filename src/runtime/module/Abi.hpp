#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 2ebc36d07a13908821b83c9803166b51d39aeb9b
inline constexpr int ABI = 19;

}  // namespace rt::module
