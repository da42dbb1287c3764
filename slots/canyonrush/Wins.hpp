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

// Shows the wins before and after the free-spin dialogs.
class WinningSymbolsLayerMediator_canyonrush final : public slots::WinningSymbolsLayerMediator {
public:
    explicit WinningSymbolsLayerMediator_canyonrush(Ref<slots::WinningSymbolsLayer> view);

private:
    void playWinAnimationHandler() override;
    bool checkWinVOInABounsRoundWin(const slots::WinVO& win) override;
    void skipWinAnimations() override;
    void stopWinAnimation() override;
    bool addFreeSpins();
    void resume();
    void showIntro() { _isIntroShowing = true; }
    void hideIntro() { _isIntroShowing = false; }

    bool _isScatterNews = false;  // this spin's scatter win has not been shown yet
    bool _isWaiting = false;      // the next win waits until a dialog closes
    bool _isIntroShowing = false;
};

}  // namespace canyonrush
