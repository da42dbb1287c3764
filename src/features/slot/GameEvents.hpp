#pragma once
#include "common/contracts/Game.hpp"
#include "features/slot/ActiveSlot.hpp"
#include "services/console/ServiceDelegate.hpp"

namespace kelo {

// Stands between a running slot and the game service: makes calls of what the slot asks for, gives it the answers, and
// books what they have brought the player once the game has shown it.
class AbstractGameEventStrategy : public rt::Object {
public:
    AbstractGameEventStrategy(rt::Core& core, Ref<ActiveSlot> slot)
        : activeSlot(std::move(slot)), core(core) {}

    virtual void connect() = 0;  // the slot may ask at once: whoever hears sigServerRequest has to be there
    virtual void sendToGame(const Ref<rt::Xml>& document) = 0;
    virtual void resetGame() = 0;

    enum class Verdict { DONE, ASK_AGAIN, GIVE_UP };
    rt::Signal<Ref<ServiceDelegate>> sigServerRequest;
    Verdict handleAnswer(const ServiceDelegate& call);
    bool performedHandshake() const { return _performedHandshake; }

    void bookAll();  // the player leaves: what the game has not shown yet is shown by the lobby

    const Ref<ActiveSlot> activeSlot;

protected:
    void request(const rt::Value& parameters);
    virtual double coinWeight() const { return 1; }  // how many hundredths of a coin a stake of 1 is
    virtual int linesOf(const rt::String& numberOfCoins) const;
    virtual void adaptHandshake(rt::Xml::Node) {}
    virtual void sendAnswer(const Ref<rt::Xml>& document, const ServiceDelegate&) { sendToGame(document); }
    virtual void refuse(const rt::String& /*requestId*/) {}  // a spin that the player can't afford

    // The stages of a spin, as the game shows them. An answer is booked once, however often the game tells of it.
    void chargeWager();
    void bookCoins();
    void countUpWinnings();
    void completeSpin() { book(); }

    static rt::String requestIdOf(const ServiceDelegate& call);  // the game's own; none: it gave none

    double playersCoins() const;  // with those of an answer that is not booked yet

    rt::Core& core;

private:
    double wagerOf(const rt::Value& parameters) const;
    void take(const Ref<GameEventResult>& answer, const ServiceDelegate& call);
    Verdict handleFailure(const ServiceDelegate& call);
    void book(bool isLast = false);

    Ref<GameProgressEventResult> _unbooked;
    bool _areCoinsBooked = false;  // of that answer
    rt::Moment _asked = 0;         // when the game asked for it; later, once its stake was charged
    double _wager = 0;             // of the last spin, once it is charged
    int _failures = 0;             // in a row
    bool _performedHandshake = false;
};

// What a game has brought besides coins. Answers may overtake each other: one that is older than what is known is left.
void announceProgress(rt::Core& core, const Ref<GameProgressEventResult>& result);

Ref<AbstractGameEventStrategy> createStrategy(rt::Core& core, const Ref<ActiveSlot>& slot);

}  // namespace kelo
