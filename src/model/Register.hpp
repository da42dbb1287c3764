#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerModel(rt::Core& core);  // binds the commands that load the model and keep it up to date
}
