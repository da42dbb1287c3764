#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// cc0a16fd4747c95e713bb2368b6409ea68179aa1
inline constexpr int ABI = 17;

}  // namespace rt::module
