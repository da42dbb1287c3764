#pragma once
#include "slots/engine/reels/SymbolsLayerMediator.hpp"

namespace canyonrush {

using rt::Ref;

struct SymbolsLayerSkin_canyonrush : slots::SymbolsLayerSkin {
    explicit SymbolsLayerSkin_canyonrush(const slots::SlotContext& context) {
        numberColumns = 5;
        symbolRect = {138, 132};
        columnWidth = 138;
        columnGap = context.isPhone() ? 11 : 12;
        rollingSpeed = 2500;
        reelAnimationStartDelay = 0_ms;
        reelAnimationStartBounceBackDistance = 40;
        reelAnimationStartBounceBackDuration = 400_ms;
        reelAnimationStopDelay = 350_ms;
        reelAnimationEndBounceBackDistance = 35;
        reelAnimationAnticipationExtraStopDelay = 500_ms;
        reelAnimationDesiredTotalDuration = 2750_ms;
    }
};

// Ignores taps while a free-spin dialog covers the reels.
class SymbolsLayerMediator_canyonrush final : public slots::SymbolsLayerMediator {
public:
    explicit SymbolsLayerMediator_canyonrush(Ref<slots::SymbolsLayer> view);

private:
    void onViewClick() override;
    void cover() { ++_dialogs; }
    void uncover() { --_dialogs; }

    int _dialogs = 0;
};

}  // namespace canyonrush
