#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerPosts(rt::Core& core);
}
