#pragma once

namespace rt {
class Core;
}

namespace kelo {
void registerAchievements(rt::Core& core);
}
