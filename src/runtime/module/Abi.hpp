#pragma once

namespace rt::module {

// Slot modules built for another number are refused. It rises with every change of a class that they use, which
// tools/check-abi finds by a sum of the headers. With --raise it enters both here.
// ea95d8e797439eb5511d3ce1149f9585ba805cc7
inline constexpr int ABI = 25;

}  // namespace rt::module
