#pragma once

namespace rt {
class Core;
}

namespace kelo {

// Messages about a machine that can't be played, because its download has failed or the app is too old.
void bindSlotMessages(rt::Core& core);

}  // namespace kelo
