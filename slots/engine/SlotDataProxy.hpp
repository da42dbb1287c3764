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

// The bet that the player has set, and the server's latest results.
class SlotDataProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "SlotDataProxy";

    int betLines() const { return _betLines; }
    void setBetLines(int betLines);
    int maxBetLines() const { return _context->maxBetLines; }
    double coinSize() const { return _coinSize; }
    void setCoinSize(double coinSize);  // a size that is not on offer is refused and logged
    const std::vector<double>& availableCoinsizes() const { return _coinSizes; }
    double maxCoinSize() const { return _coinSizes.empty() ? 0 : _coinSizes.back(); }

    int freeSpinRemaining() const { return _freeSpins; }
    bool isSpinFree() const { return _freeSpins > 0; }
    // By the last spin, if it was a free spin itself and the player hasn't seen their win yet.
    int freespinsGained() const;
    void countFreespinsGained();  // the player has seen it
    double accumulativeWins() const { return _accumulativeWins; }

    const Ref<SpinResponseVO>& lastSpinResult() const { return _spin; }
    WinVoIterator& winVoIterator() { return _wins; }
    bool spinResponseRecieved() const { return _isAnswered; }
    SpinRequest nextSpin();  // resets spinResponseRecieved()

    const std::vector<rt::Rect>& winningSymbolBounds() const { return _winningSymbolBounds; }
    // The frames round the symbols of the win that is being shown, in the coordinates of the main view.
    void setWinningSymbolBounds(std::vector<rt::Rect> bounds);

    std::string debugResult;  // the symbols that a tester wants for the next spin
    rt::Value customResult;   // fields that a tester adds to the next request

protected:
    void onRegister() override;
    virtual void begin(const Ref<HandshakeResponseVO>& handshake);
    virtual void readSpin(const Ref<SpinResponseVO>& spin);

private:
    void updateCoinSizes(const Ref<HandshakeResponseVO>& handshake);
    bool isOffered(double coinSize) const;
    void selectCoinSize(double coinSize);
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
