#pragma once
#include "common/contracts/Game.hpp"
#include "features/slot/ActiveSlot.hpp"
#include "services/console/ServiceDelegate.hpp"

namespace kelo {

// Connects a running slot with the game service: sends the slot's requests and passes the answers back. When the game
// has shown an answer, the strategy books it: the player's balance, level and badges are updated in the lobby.
class AbstractGameEventStrategy : public rt::Object {
public:
    AbstractGameEventStrategy(rt::Core& core, Ref<ActiveSlot> slot)
        : activeSlot(std::move(slot)), core(core) {}

    // Needs a listener at sigServerRequest, because the slot may send a request at once.
    virtual void connect() = 0;
    virtual void sendToGame(const Ref<rt::Xml>& document) = 0;
    virtual void resetGame() = 0;

    enum class Verdict { DONE, ASK_AGAIN, GIVE_UP };
    rt::Signal<Ref<ServiceDelegate>> sigServerRequest;
    Verdict handleAnswer(const ServiceDelegate& call);
    bool performedHandshake() const { return _performedHandshake; }
    bool canAffordLowestBet() const;  // of the game, with the lines of the last spin
    bool isShowingSpin() const { return bool(_unbooked); }

    void bookAll();  // books what the game hasn't shown yet, because it is left or reset

    const Ref<ActiveSlot> activeSlot;

protected:
    void request(const rt::Value& parameters);
    virtual double coinWeight() const { return 1; }  // hundredths of a coin in a stake of 1
    virtual int linesOf(const rt::String& numberOfCoins) const;
    virtual void adaptHandshake(rt::Xml::Node) {}
    virtual void sendAnswer(const Ref<rt::Xml>& document, const ServiceDelegate&) { sendToGame(document); }
    virtual void refuse(const rt::String& /*requestId*/) {}  // the player can't afford the spin

    // Called as the game shows the stages of a spin. An answer is booked only once, however often the game reports it.
    void chargeWager();
    void bookCoins();
    void countUpWinnings();
    void completeSpin() { book(); }

    static rt::String requestIdOf(const ServiceDelegate& call);  // null if the game gave none

    double playersCoins() const;  // including those of an answer that isn't booked yet

    rt::Core& core;

private:
    double wagerOf(const rt::Value& parameters) const;
    void take(const Ref<GameEventResult>& answer, const ServiceDelegate& call);
    Verdict handleFailure(const ServiceDelegate& call);
    void book(bool isLast = false);

    Ref<GameProgressEventResult> _unbooked;    // the latest answer, until the game has shown it
    rt::Moment _requested = 0;                 // when `_unbooked` was
    double _wager = 0;                         // of the spin that was charged last
    int _failures = 0;                         // refused requests in a row
    double _smallestCoin = 0, _lowestBet = 0;  // 0: unknown
    bool _performedHandshake = false;
};

// What the pop-up about a slot's trouble says: the text for players or, when the debug tools are on, the reason.
std::string messageFor(const rt::Core& core, const char* textKey, const std::string& reason);

// Announces the experience, level and badges of an answer. Answers may arrive in the wrong order, so one that is
// older than the known progress is ignored.
void announceProgress(rt::Core& core, const Ref<GameProgressEventResult>& result);

Ref<AbstractGameEventStrategy> createStrategy(rt::Core& core, const Ref<ActiveSlot>& slot);

}  // namespace kelo
