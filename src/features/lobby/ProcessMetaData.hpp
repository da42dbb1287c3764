#pragma once

namespace rt {
class Core;
}

namespace kelo {

// Binds the sequence that passes new metadata on to everything that uses them.
void bindMetaData(rt::Core& core);

}  // namespace kelo
