#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 73fa15dff5ad3faf7fa3a2577dc8b859825e3786
inline constexpr int ABI = 37;

}  // namespace rt::module
