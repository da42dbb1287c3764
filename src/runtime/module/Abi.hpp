#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// b8b5cc8ef6bbe792683beb3b3589b67ee1176d31
inline constexpr int ABI = 30;

}  // namespace rt::module
