/*
 * Declares the call that ties the profile feature's commands to a core.
 */
#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerProfile(rt::Core& core);
}
