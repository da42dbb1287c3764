#pragma once
#include "slots/engine/spinforcer/SpinForcer.hpp"

namespace canyonrush {

struct SpinForcerPresetsPanelSkin_canyonrush : slots::SpinForcerPresetsPanelSkin {
    SpinForcerPresetsPanelSkin_canyonrush() {
        options = {{"buggy", {{"result", "P1,S,Q,N,P1;Q,P1,T,W,P1;T,N,T,A,A;P4,P2,Q,T,A"}}}};
    }
};

}  // namespace canyonrush
