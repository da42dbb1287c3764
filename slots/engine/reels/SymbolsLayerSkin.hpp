#pragma once
#include "slots/engine/skin/Skin.hpp"
#include "slots/engine/SlotContext.hpp"

namespace slots {

// Looks, measures and times of the reels. It measures in points of the game.
struct SymbolsLayerSkin : AbstractSlotComponentSkin {
    Textures symbolTextures;         // in the order of the game's symbols
    Textures blurredSymbolTextures;  // the same as they roll; none: they look as they do at rest
    BySymbol<rt::Texture> symbolTexturesWithID, blurredSymbolTexturesWithID;  // instead of these lists
    BySymbol<Textures> symbolLandingAnimationWithID;  // plays over a symbol as its reel lands
    double landingAnimationFPS = 24;
    bool hideSymbolImageWhenLandingMovieIsPlaying = false;  // it plays in the symbol's place

    // A picture lies with its top left corner on that of its cell, unless it has a pivot of its own.
    bool centerAlignSymbols = false;  // or with its middle on the cell's
    BySymbol<rt::Point> symbolImagePivotPoints;

    int numberColumns = 0;   // 0: as many as the game has strips
    rt::Size symbolRect;     // of a cell; none: as large as the first picture
    double columnWidth = 0;  // 0: that of a cell
    double columnGap = 0, symbolGap = 0;
    double rollingSpeed = 2500, anticipationRollingSpeed = -1;  // below 0: the same

    // What is seen while a reel rolls: its symbols, these drawn into one picture, which can be blurred, or a clip.
    enum class Rolling { symbols, canvas, movie };
    Rolling rolling = Rolling::symbols;
    double reelAnimationBlurX = 0, reelAnimationBlurY = 0;
    Textures texturesReelAnimation;
    double reelAnimationFPS = 24;

    // Each reel gives way a little before it rolls, and comes to rest with a bounce.
    rt::Ms reelAnimationStartDelay = 100_ms;  // between one reel and the next, as for the stops
    double reelAnimationStartBounceBackDistance = -40, reelAnimationEndBounceBackDistance = 5;
    rt::Ms reelAnimationStartBounceBackDuration = 300_ms, reelAnimationEndBounceBackDuration = 200_ms;
    rt::Ms reelAnimationStopDelay = 100_ms;
    bool addExtraTiles = true;  // a bounce shows the symbols above and below the rows
    rt::Ms reelAnimationAnticipationExtraStopDelay = 2_s;
    rt::Ms reelAnimationUserForcedStopDelay = 20_ms, reelAnimationUserForcedEndBounceBackDuration = 100_ms;
    rt::Ms reelAnimationDesiredTotalDuration =
        5_s;  // from the press to the last stop; less if that is too little
    rt::Ms reelAnimationCompleteDelay{};

    SymbolsLayerSkin() {
        name({{"symbolTextures", &symbolTextures},
              {"blurredSymbolTextures", &blurredSymbolTextures},
              {"symbolTexturesWithID", &symbolTexturesWithID},
              {"blurredSymbolTexturesWithID", &blurredSymbolTexturesWithID},
              {"symbolLandingAnimationWithID", &symbolLandingAnimationWithID},
              {"texturesReelAnimation", &texturesReelAnimation}});
    }
    bool isValidSkin() const override { return !symbolTextures.empty() || !symbolTexturesWithID.empty(); }
    void complete(const SlotContext& game) override {
        if (numberColumns == 0) numberColumns = int(game.symbolsRollingOrder.size());
        if (numberColumns == 0) rt::fail(0, "symbolsRollingOrder not set in slot context.");
        const rt::Texture& symbol =
            symbolTextures.empty() ? symbolTexturesWithID.begin()->second : symbolTextures.front();
        if (symbolRect.width == 0)
            symbolRect = {symbol.width() * game.symbolScale(), symbol.height() * game.symbolScale()};
        if (columnWidth == 0) columnWidth = symbolRect.width;
    }
};

}  // namespace slots
