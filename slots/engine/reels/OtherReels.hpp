#pragma once
#include "slots/engine/reels/Reel.hpp"
#include "slots/toolkit/Canvas.hpp"

// Reels that show something else than their symbols' own pictures while they roll.

namespace slots {

// While it rolls, this reel draws its symbols into one picture for each frame, so that the picture can be blurred as
// a whole.
class CanvasReel final : public Reel {
public:
    static rt::Size sizeOf(const ReelLook& look);
    CanvasReel(const ReelLook& look, int index, std::size_t longestStrip, const Ref<Canvas>& canvas);
    rt::Ease landing() const override { return rt::ease::bounceOut; }

private:
    void beginRolling() override;
    void drawRolling(bool isNextSymbol) override;
    void endRolling() override { _canvas->setVisible(false); }
    void drawSymbols();

    const Ref<Canvas> _canvas;
    const Ref<rt::Image> _stamp;
};

// While it rolls, this reel plays a clip. The clip doesn't depend on the symbols, so the reel can land at any time.
class MovieReel final : public Reel {
public:
    MovieReel(const ReelLook& look, int index, std::size_t longestStrip, const Ref<rt::Clip>& clip);
    double distanceLeft() const override { return 0; }

private:
    void beginRolling() override;
    void drawRolling(bool) override {}
    void endRolling() override;

    const Ref<rt::Clip> _clip;
};

}  // namespace slots
