#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// 9f24a2b493e773c004f47aec807c728c3ef3030c
inline constexpr int ABI = 8;

}  // namespace rt::module
