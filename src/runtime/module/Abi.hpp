#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// bd5eb72f95a29cd47a17de2cb682a9b86a2332a0
inline constexpr int ABI = 3;

}  // namespace rt::module
