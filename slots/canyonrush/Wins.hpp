#pragma once
#include "slots/engine/wins/WinningSymbolsLayerMediator.hpp"

namespace canyonrush {

using rt::Ref;

struct WinningSymbolsLayerSkin_canyonrush : slots::WinningSymbolsLayerSkin {
    explicit WinningSymbolsLayerSkin_canyonrush(const slots::SlotContext& context) {
        symbolAnimationFPS = 18;
        meterLift = 12;
        textStyle = {.family = "VAGRoundedBT", .size = context.isPhone() ? 26. : 20., .colour = 0xFFFFFF};
    }
};

// A win is over as soon as one of its symbols has finished its animation.
class WinningSymbolsLayer_canyonrush final : public slots::WinningSymbolsLayer {
public:
    using WinningSymbolsLayer::WinningSymbolsLayer;

private:
    bool isWinComplete(std::size_t, std::size_t) const override { return true; }
};

class WinningSymbolsLayerMediator_canyonrush final : public slots::WinningSymbolsLayerMediator {
public:
    explicit WinningSymbolsLayerMediator_canyonrush(Ref<slots::WinningSymbolsLayer> view);

private:
    bool checkWinVOInABounsRoundWin(const slots::WinVO& win) override;
};

}  // namespace canyonrush
