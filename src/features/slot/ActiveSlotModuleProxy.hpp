#pragma once
#include "common/utils/Timeout.hpp"
#include "features/slot/GameEvents.hpp"

namespace kelo {

struct NotesActiveSlot {
    // An answer was lost, so only the server knows the player's progress.
    static constexpr rt::Note<> ANSWER_MISSED{"NotesActiveSlot::ANSWER_MISSED"};
};

// Holds the slot that is being loaded or played, and sends its requests to the game service. If the slot fails, a
// message leads the player back to the lobby. Without an answer to its handshake, the player is back at once.
class MobileActiveSlotModuleProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BaseActiveSlotModuleProxy";

    void registerSlotLoadStart(const Ref<ActiveSlot>& slot);  // ends the previous slot
    void registerSlotLoadComplete(const Ref<SlotLaunch>& launch);
    void disposeActiveSlot(bool updateUsersState);  // false after a logout

    bool isActiveSlot() const { return bool(_activeSlot); }
    const Ref<ActiveSlot>& activeSlot() const { return _activeSlot; }
    const rt::Value& latestDetails() const { return _latestDetails; }  // of the slot that was started last
    bool performedHandshake() const { return _strategy && _strategy->performedHandshake(); }
    bool canAffordLowestBet() const { return _strategy && _strategy->canAffordLowestBet(); }
    bool isShowingSpin() const { return _strategy && _strategy->isShowingSpin(); }
    bool hasMissedAnswer() const { return _hasMissedAnswer; }  // what it has brought is told after the slot

    void sendDataToSlotModule(const std::string& event);  // an event listed at ICommsBridge
    void updateCoinSizes();
    void resetSlot();
    // Only the first call for a slot shows its message.
    void giveUp(std::string_view message, std::string_view title = {});
    bool isGivenUp() const { return _isGivenUp; }

protected:
    void onClose() override { disposeActiveSlot(false); }

private:
    template <class F>
    void guarded(F run);  // runs a slot's code and reports its exceptions
    void invoke(const Ref<ServiceDelegate>& call);
    void invokeUpdate(const Ref<ServiceDelegate>& call);
    void answered(ServiceDelegate& call, int round);
    void bookLate(const ServiceDelegate& call);

    Ref<ActiveSlot> _activeSlot;
    Ref<AbstractGameEventStrategy> _strategy;  // null until the slot has been initialised
    Ref<Timeout> _patience;                    // gives up a slot that doesn't start
    int _round = 0;  // counted up when the game is left or reset, to recognise late answers
    rt::Value _latestDetails;
    bool _isGivenUp = false, _hasMissedAnswer = false;
    bool _isUpdating = false;  // while the slot asks for new coin sizes
    const Ref<GrowingPause> _nextUpdate =
        rt::make<GrowingPause>(this, &MobileActiveSlotModuleProxy::updateCoinSizes);
};

}  // namespace kelo
