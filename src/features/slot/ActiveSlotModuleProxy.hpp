#pragma once
#include "features/slot/GameEvents.hpp"

namespace kelo {

struct NotesActiveSlot {
    static constexpr rt::Note<> ANSWER_MISSED{
        "NotesActiveSlot::ANSWER_MISSED"};  // the server alone knows what it said
};

// Holds the slot that is being loaded or played, and carries its requests to the game service. There is always a way
// back to the lobby: when the slot has come to nothing, a message leads there.
class MobileActiveSlotModuleProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BaseActiveSlotModuleProxy";

    void registerSlotLoadStart(const Ref<ActiveSlot>& slot);  // ends the one before
    void registerSlotLoadComplete(const Ref<SlotLaunch>& launch);
    void disposeActiveSlot(bool updateUsersState);  // false: its player has left too

    bool isActiveSlot() const { return bool(_activeSlot); }
    const Ref<ActiveSlot>& activeSlot() const { return _activeSlot; }
    const rt::Value& latestDetails() const { return _latestDetails; }  // what a slot has said of itself
    bool performedHandshake() const { return _strategy && _strategy->performedHandshake(); }

    void sendDataToSlotModule(const std::string& event);  // one of those in CommsBridge.hpp
    void updateCoinSizes();
    void resetSlot();
    void giveUp(std::string_view message, std::string_view title = {});  // tells the first reason only
    bool isGivenUp() const { return _isGivenUp; }

protected:
    void onClose() override { disposeActiveSlot(false); }

private:
    template <class F>
    void guarded(F run);  // an error of the slot must not end what the lobby is doing
    void invoke(const Ref<ServiceDelegate>& call);
    void answered(ServiceDelegate& call, int round);
    void bookLate(const ServiceDelegate& call);

    Ref<ActiveSlot> _activeSlot;
    Ref<AbstractGameEventStrategy> _strategy;  // once the slot has been initialised
    int _round = 0;                            // of questions; it ends when the game is left or begins anew
    rt::Value _latestDetails;
    bool _isGivenUp = false, _hasMissedAnswer = false;
};

}  // namespace kelo
