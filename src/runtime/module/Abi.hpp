#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// ce77eb49e8e28cee59d78f29a9085f43df537630
inline constexpr int ABI = 38;

}  // namespace rt::module
