#pragma once
#include "features/lobby/screen/Tiles.hpp"
#include "shell/overlay/MessageOverlays.hpp"

namespace kelo {

// Tells the player that a purchase has unlocked a machine, which can be played at once.
class SlotPurchaseCompleteOverlayView : public SimpleMessageOverlay {
public:
    struct Reward {
        std::string tierName;
        double vipPoints = 0;
    };
    SlotPurchaseCompleteOverlayView(const CompatibleAssetsManager& assets, Message message,
                                    Ref<SlotLobbyItemModel> machine, Reward reward)
        : SimpleMessageOverlay(assets, std::move(message)),
          machine(std::move(machine)),
          _reward(std::move(reward)) {}
    void init() override;

    const Ref<SlotLobbyItemModel> machine;

    int machineHeight = 0, machineY = 0;  // machineY is the tile's middle
    int messageY = 0;
    rt::Point rewardSize;
    FontStyle rewardFont;

private:
    Ref<rt::Container> createBackground() override;
    Ref<rt::Container> makeReward() const;

    const Reward _reward;
};

// Tells the player that a machine was unlocked as a present.
class CompingSlotOverlayView final : public SlotPurchaseCompleteOverlayView {
public:
    CompingSlotOverlayView(const CompatibleAssetsManager& assets, const Ref<SlotLobbyItemModel>& machine);
    void init() override;

    int invitationY = 0;
    FontStyle unlockFont;
};

class SlotPurchaseCompleteOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    explicit SlotPurchaseCompleteOverlayMediator(const Ref<SlotPurchaseCompleteOverlayView>& view,
                                                 Ref<rt::Object> startupItem = {})
        : BaseSlotsOverlayMediator(uniqueMediatorName(), view),
          _view(view),
          _startupItem(std::move(startupItem)) {}
    void onRemove() override;

private:
    void onSigAction() override;

    const Ref<SlotPurchaseCompleteOverlayView> _view;
    Ref<rt::Object> _startupItem;  // the next startup item waits while this is kept
    bool _isToBePlayed = false;
};

void bindOwnSlotOverlay(rt::Core& core);

}  // namespace kelo
