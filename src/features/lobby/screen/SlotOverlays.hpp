#pragma once
#include "features/lobby/screen/Tiles.hpp"
#include "shell/overlay/MessageOverlays.hpp"

// Pop-ups about a machine: why it is locked, and that it no longer is.

namespace kelo {

// The machine stands between coins, above the words.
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

// Machines that a new level has opened, one after the other. The last one can be played at once.
class UnlockedSlotOverlay final : public SlotP2PLockedOverlay {
public:
    // At least one.
    UnlockedSlotOverlay(const CompatibleAssetsManager& assets, std::vector<Ref<SlotLobbyItemModel>> machines);
    void init() override;

    const Ref<SlotLobbyItemModel>& currentSlot() const { return _machine; }
    bool showNext();  // false: there is none

    rt::Signal<> sigCrossed;  // this machine needs no answer

private:
    void disableButtons() override {}  // a tap may lead to the next one

    std::vector<Ref<SlotLobbyItemModel>> _next;  // the last one first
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

// For pop-ups, which have room for a square one, whatever size the lobby gives it.
Ref<SlotLobbyItemModel> squareOf(rt::Core& core, const Ref<IMobileSlotModel>& slot,
                                 SlotLobbyItemModel::Marks marks = {});
Ref<SlotLobbyListRenderer> tileOf(const CompatibleAssetsManager& assets,
                                  const Ref<SlotLobbyItemModel>& machine, double height);

void bindSlotOverlays(rt::Core& core);

}  // namespace kelo
