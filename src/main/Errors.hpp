#pragma once

namespace rt {
class Core;
}

namespace kelo {

// Binds the handling of errors: the app closes, goes on after a message, or tries again.
void bindErrors(rt::Core& core);

}  // namespace kelo
