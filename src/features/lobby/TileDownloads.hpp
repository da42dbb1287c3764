#pragma once

namespace rt {
class Core;
}

namespace kelo {

// Binds the commands that keep a machine's tile up to date while the machine is downloaded.
void bindTileDownloads(rt::Core& core);

}  // namespace kelo
