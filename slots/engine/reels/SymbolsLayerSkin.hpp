#pragma once
#include "slots/engine/skin/Skin.hpp"
#include "slots/engine/SlotContext.hpp"

namespace slots {

// Pictures, sizes and timing of the reels. Lengths are in points of the game, speeds in points per second.
struct SymbolsLayerSkin : AbstractSlotComponentSkin {
    Textures symbolTextures;         // in the order of the game's symbols
    Textures blurredSymbolTextures;  // the same for rolling reels; if empty, symbolTextures
    // The same by symbol. These take precedence over the lists.
    BySymbol<rt::Texture> symbolTexturesWithID, blurredSymbolTexturesWithID;
    BySymbol<Textures> symbolLandingAnimationWithID;  // plays over a symbol when its reel lands
    double landingAnimationFPS = 24;
    bool hideSymbolImageWhenLandingMovieIsPlaying = false;  // it replaces the symbol

    // The top left corner of a picture lies on that of its cell, unless the symbol has a pivot point.
    bool centerAlignSymbols = false;  // then the picture is centred in its cell
    BySymbol<rt::Point> symbolImagePivotPoints;

    int numberColumns = 0;   // 0: as many as the game has strips
    rt::Size symbolRect;     // of a cell; empty: as large as the first picture
    double columnWidth = 0;  // 0: the width of a cell
    double columnGap = 0, symbolGap = 0;
    double rollingSpeed = 2500, anticipationRollingSpeed = -1;  // below 0: the same speed

    // What a reel shows while it rolls: its symbols, a single picture of them that can be blurred, or a clip.
    enum class Rolling { symbols, canvas, movie };
    Rolling rolling = Rolling::symbols;
    double reelAnimationBlurX = 0, reelAnimationBlurY = 0;
    Textures texturesReelAnimation;
    double reelAnimationFPS = 24;

    // Each reel swings back a little before it rolls, and bounces when it stops. A negative start distance is
    // upwards.
    rt::Ms reelAnimationStartDelay = 100_ms;  // between the starts of two reels
    double reelAnimationStartBounceBackDistance = -40, reelAnimationEndBounceBackDistance = 5;
    rt::Ms reelAnimationStartBounceBackDuration = 300_ms, reelAnimationEndBounceBackDuration = 200_ms;
    rt::Ms reelAnimationStopDelay = 100_ms;
    bool addExtraTiles = true;  // a bounce shows the symbols of the hidden rows
    rt::Ms reelAnimationAnticipationExtraStopDelay = 2_s;
    rt::Ms reelAnimationUserForcedStopDelay = 20_ms, reelAnimationUserForcedEndBounceBackDuration = 100_ms;
    // From the press to the last reel's stop. A spin lasts longer if its reels need more time.
    rt::Ms reelAnimationDesiredTotalDuration = 5_s;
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
