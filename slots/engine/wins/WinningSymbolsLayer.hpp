#pragma once
#include "slots/engine/reels/SymbolsLayer.hpp"
#include "slots/engine/SpinResult.hpp"

namespace slots {

struct WinningSymbolsLayerSkin : AbstractSlotComponentSkin {
    // One picture for each line. The last one is also for wins without a line.
    Textures TexturesWinningSquare, TexturesWinAmountMeterBg, TexturesLineNumberIndicator;
    // Or one picture for all lines.
    rt::Texture TextureWinningSquare, TextureWinAmountMeterBg, TextureLineNumberIndicator;
    std::vector<Textures> symbolAnimationsTextures;     // in the order of the game's symbols
    BySymbol<Textures> symbolAnimationsTexturesWithID;  // or by their names
    double symbolAnimationFPS = 24;
    int numberAnimationLoops = 1;
    int numberFreespinAnimationsLoops = 1;  // how often a free spin shows its wins
    // For amounts and line numbers.
    rt::TextStyle textStyle{.family = "LeagueSpartan-Black", .size = 24, .colour = 0xFFFFFF};
    double meterLift = 0;  // how far the amount is moved up from the frame's edge

    WinningSymbolsLayerSkin() {
        name({{"TexturesWinningSquare", &TexturesWinningSquare},
              {"TexturesWinAmountMeterBg", &TexturesWinAmountMeterBg},
              {"TexturesLineNumberIndicator", &TexturesLineNumberIndicator},
              {"TextureWinningSquare", &TextureWinningSquare},
              {"TextureWinAmountMeterBg", &TextureWinAmountMeterBg},
              {"TextureLineNumberIndicator", &TextureLineNumberIndicator},
              {"symbolAnimationsTextures", &symbolAnimationsTextures},
              {"symbolAnimationsTexturesWithID", &symbolAnimationsTexturesWithID}});
    }
    bool isValidSkin() const override { return !TexturesWinningSquare.empty() || TextureWinningSquare; }
};

// Lies over the reels, with the same position and scale, and shows one win at a time. Frames surround the win's
// symbols, which are animated, and one of them carries the amount. A symbol without an animation pulsates.
class WinningSymbolsLayer : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "IWinningSymbolsLayer";

    WinningSymbolsLayer(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin);

    void initChildren(const SymbolsLayer::Grid& grid);
    void playWinningSymbolAnimations(const WinVO& win);
    void stopWinningSymbolAnimations();
    std::vector<rt::Rect> getWinningSymbolBoxBounds() const;
    int numberFreespinAnimationsLoops() const { return skin().numberFreespinAnimationsLoops; }

    rt::Signal<> sigOnCurrentWinComplete;  // sent for every win that is not stopped

protected:
    const WinningSymbolsLayerSkin& skin() const { return componentSkin<WinningSymbolsLayerSkin>(); }

    virtual bool isWinComplete(std::size_t finished, std::size_t all) const { return finished == all; }

private:
    struct Box {
        Ref<SymbolImage> symbol;
        Ref<rt::Image> frame;
        std::vector<Ref<rt::Clip>> clips;  // by symbol; null if it has no animation
    };
    const Textures* animationOf(std::size_t symbol) const;
    std::vector<Ref<rt::Clip>> makeClips();
    void showSymbol(const Box& box, int line);
    void playClip(rt::Clip& clip, SymbolImage& symbol);
    void letBeat(SymbolImage& symbol);
    void finishSymbol();
    void showAmount(const Box& box, double amount, int line);
    void showLine(const Box& box, int line);

    Textures _squares, _meters, _indicators;  // by line
    std::vector<std::vector<Box>> _grid;
    std::vector<const Box*> _current;
    std::vector<rt::Id> _awaited;  // what ends the shown win
    Ref<rt::Container> _movies, _frames, _details;
    Ref<rt::Image> _meter, _indicator;
    Ref<rt::Text> _amount, _lineNumber;
    std::size_t _finished = 0;
};

}  // namespace slots
