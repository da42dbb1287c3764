#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// c97048cd5fade28a7743da25ba61099229eb2a98
inline constexpr int ABI = 37;

}  // namespace rt::module
