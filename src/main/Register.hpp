#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerMain(rt::Core& core);  // the start, the return to the app, the way through the screens, errors
}
