#pragma once

namespace rt {
class Core;
}

namespace kelo {

// New metadata are brought to all who use them, one after the other.
void bindMetaData(rt::Core& core);

}  // namespace kelo
