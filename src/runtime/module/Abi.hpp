#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// b00397ce021b86d1fd05c4f836ed41eaabb5ea03
inline constexpr int ABI = 26;

}  // namespace rt::module
