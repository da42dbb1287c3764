#pragma once
#include "features/lobby/screen/Tiles.hpp"
#include "shell/overlay/MessageOverlays.hpp"

// Pop-ups that tell why a machine is locked, or that it has been unlocked.

namespace kelo {

// Tells the player that any purchase unlocks the machine, which stands between coins above the message.
class SlotP2PLockedOverlay : public SimpleMessageOverlay {
public:
    SlotP2PLockedOverlay(const CompatibleAssetsManager& assets, Message message,
                         Ref<SlotLobbyItemModel> machine)
        : SimpleMessageOverlay(assets, std::move(message)), _machine(std::move(machine)) {}
    void init() override;

    int machineHeight = 0, machineY = 0;

protected:
    void showMachine();

    Ref<SlotLobbyItemModel> _machine;

private:
    Ref<SlotLobbyListRenderer> _tile;
};

// Shows the machines that a new level has unlocked, one after the other. The last one can be played at once.
class UnlockedSlotOverlay final : public SlotP2PLockedOverlay {
public:
    // There must be at least one machine.
    UnlockedSlotOverlay(const CompatibleAssetsManager& assets, std::vector<Ref<SlotLobbyItemModel>> machines);
    void init() override;

    const Ref<SlotLobbyItemModel>& currentSlot() const { return _machine; }
    bool showNext();  // returns false if there is none

    rt::Signal<> sigCrossed;  // the player has tapped the cross

private:
    void disableButtons() override {}  // a tap may lead to the next machine

    std::vector<Ref<SlotLobbyItemModel>> _next;  // in reverse order
};

class UnlockedSlotOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    explicit UnlockedSlotOverlayMediator(const Ref<UnlockedSlotOverlay>& view)
        : BaseSlotsOverlayMediator("UNLOCKED_SLOT_OVERLAY", view), _view(view) {}
    void onRegister() override;

private:
    void onSigAction() override;

    const Ref<UnlockedSlotOverlay> _view;
};

// The model and the view of a machine's tile on a pop-up. It is always square, whatever the tile's size in the lobby.
Ref<SlotLobbyItemModel> squareOf(rt::Core& core, const Ref<IMobileSlotModel>& slot,
                                 SlotLobbyItemModel::Marks marks = {});
Ref<SlotLobbyListRenderer> tileOf(const CompatibleAssetsManager& assets,
                                  const Ref<SlotLobbyItemModel>& machine, double height);

void bindSlotOverlays(rt::Core& core);

}  // namespace kelo
