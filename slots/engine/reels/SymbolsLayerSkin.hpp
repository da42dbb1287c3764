#pragma once
#include "slots/engine/skin/Skin.hpp"

namespace slots {

// Looks, measures and times of the reels: seconds, and points of the game.
struct SymbolsLayerSkin : AbstractSlotComponentSkin {
    Textures symbolTextures;         // in the order of the game's symbols
    Textures blurredSymbolTextures;  // the same as they roll

    int numberColumns = 0;
    rt::Size symbolRect;
    double columnWidth = 0, columnGap = 0, symbolGap = 0;
    double rollingSpeed = 0;

    // Each reel gives way a little before it rolls, and comes to rest with a bounce.
    double reelAnimationStartDelay = 0.1;  // between one reel and the next, as for the stops
    double reelAnimationStartBounceBackDistance = -40, reelAnimationStartBounceBackDuration = 0.3;
    double reelAnimationStopDelay = 0.1;
    double reelAnimationEndBounceBackDistance = 5, reelAnimationEndBounceBackDuration = 0.2;
    double reelAnimationAnticipationExtraStopDelay = 2;
    double reelAnimationUserForcedStopDelay = 0.02;
    double reelAnimationDesiredTotalDuration =
        5;  // from the press to the last stop; less if that is too little
    double reelAnimationCompleteDelay = 0;

    SymbolsLayerSkin() {
        name({{"symbolTextures", &symbolTextures}, {"blurredSymbolTextures", &blurredSymbolTextures}});
    }
    bool isValidSkin() const override { return !symbolTextures.empty(); }
};

}  // namespace slots
