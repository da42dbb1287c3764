#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerLeaderboards(rt::Core& core);
}
