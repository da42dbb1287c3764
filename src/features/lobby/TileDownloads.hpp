#pragma once

namespace rt {
class Core;
}

namespace kelo {

// A machine's tile shows how far its download has come.
void bindTileDownloads(rt::Core& core);

}  // namespace kelo
