#pragma once

namespace rt {
class Core;
}

namespace kelo {

// What becomes of an error: the app closes, goes on after a message, or tries once more.
void bindErrors(rt::Core& core);

}  // namespace kelo
