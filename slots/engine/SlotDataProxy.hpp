#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/display/Geometry.hpp"
#include "slots/engine/SlotContext.hpp"
#include "slots/engine/SlotRequestService.hpp"

namespace slots {

class SlotContextProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "SlotContextProxy";

    explicit SlotContextProxy(const Ref<SlotContext>& context) : slotContext(context) {}
    const Ref<SlotContext> slotContext;

private:
    void onRegister() override;
    void setDebug(bool isDebug);
};

// What the player has set, and what the server has answered.
class SlotDataProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "SlotDataProxy";

    int betLines() const { return _betLines; }
    void setBetLines(int betLines);
    int maxBetLines() const { return _context->maxBetLines; }
    double coinSize() const { return _coinSize; }
    void setCoinSize(double coinSize);  // refused when it is not on offer
    const std::vector<double>& availableCoinsizes() const { return _coinSizes; }
    double maxCoinSize() const { return _coinSizes.empty() ? 0 : _coinSizes.back(); }

    int freeSpinRemaining() const { return _freeSpins; }
    bool isSpinFree() const { return _freeSpins > 0; }
    int freespinsGained() const;  // by the last spin, when it was a free one
    double accumulativeWins() const { return _accumulativeWins; }

    const Ref<SpinResponseVO>& lastSpinResult() const { return _spin; }
    WinVoIterator& winVoIterator() { return _wins; }
    bool spinResponseRecieved() const { return _isAnswered; }
    SpinRequest nextSpin();  // from now on an answer is awaited

    const std::vector<rt::Rect>& winningSymbolBounds() const { return _winningSymbolBounds; }
    void setWinningSymbolBounds(std::vector<rt::Rect> bounds);  // of the win that is shown, on the stage

    std::string debugResult;  // what a tester wants of the next spins
    rt::Value customResult;

protected:
    void onRegister() override;
    virtual void begin(const Ref<HandshakeResponseVO>& handshake);
    virtual void readSpin(const Ref<SpinResponseVO>& spin);

private:
    void updateCoinSizes(const Ref<HandshakeResponseVO>& handshake);
    void offer(const CoinSizesVO& sizes, double coinSize);
    void setFreeSpins(const FreeSpinsVO& round, int before);

    Ref<SlotContext> _context;
    int _betLines = 1, _freeSpins = 0, _previousFreeSpins = 0;
    double _coinSize = 0, _accumulativeWins = 0;
    std::vector<double> _coinSizes;
    Ref<SpinResponseVO> _spin;
    WinVoIterator _wins;
    std::vector<rt::Rect> _winningSymbolBounds;
    bool _isAnswered = false;
};

}  // namespace slots
