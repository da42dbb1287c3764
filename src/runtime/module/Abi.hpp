#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 0c162fb4e3837ab9df79042b8543d249150e3d34
inline constexpr int ABI = 31;

}  // namespace rt::module
