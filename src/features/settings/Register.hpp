/*
 * Declares the call that binds the settings commands and the rating message.
 */
#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerSettings(rt::Core& core);
}
