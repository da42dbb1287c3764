#include "features/dailyspin/Register.hpp"
#include "features/dailyspin/DailySpinResultsOverlay.hpp"

namespace kelo {

void registerDailySpin(rt::Core& core) {
    bindDailySpin(core);
}

}  // namespace kelo
