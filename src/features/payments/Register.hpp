#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerPayments(rt::Core& core);
}
