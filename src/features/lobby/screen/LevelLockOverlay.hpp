#pragma once
#include "features/lobby/screen/Tiles.hpp"
#include "shell/overlay/MessageOverlays.hpp"

namespace kelo {

class IPurchasableItem;
class IPurchaseResponse;

// A banner across the lower right corner of a pop-up. It tells how many VIP points a purchase brings.
class VipRewardCornerBanner final : public BaseComponent, public Skinned {
public:
    VipRewardCornerBanner(const CompatibleAssetsManager& assets, double points)
        : BaseComponent(assets), _points(points) {}
    void init() override;
    // Without the text's box, which is larger than the ribbon.
    rt::Rect localBounds() const override { return _ribbon->bounds(); }

    FontStyle pointsFont, labelFont;
    rt::Rect fontConfig;  // area of the first line, before the text is turned

private:
    const double _points;
    rt::Ref<rt::Image> _ribbon;
};

// Tells the player which level unlocks a machine. Some machines can be unlocked at once, for money.
class SlotLevelLockedOverlay final : public SimpleMessageOverlay {
public:
    SlotLevelLockedOverlay(const CompatibleAssetsManager& assets, const SlotLobbyItemModel& machine,
                           const rt::Ref<SlotLobbyListRenderer>& tile, rt::Ref<IPurchasableItem> key = {});
    void init() override;
    void changeToProcessingMode();

    ButtonStyle btnPay2UnlockStyle;
    rt::Point cornerBannerOffset;  // from the corner
    FontStyle feedbackHeaderStyle, feedbackBodyStyle;

private:
    rt::Ref<CompatibleButton> createActionButton() override;
    void disableButtons() override {}  // the player may cancel a purchase and begin it again

    const rt::Ref<SlotLobbyListRenderer> _tile;
    const rt::Ref<IPurchasableItem> _key;  // what the player can buy to unlock the machine; null: nothing
    rt::Ref<VipRewardCornerBanner> _banner;
};

class Pay2UnlockSlotOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    Pay2UnlockSlotOverlayMediator(rt::Ref<SlotLevelLockedOverlay> view, rt::Ref<IMobileSlotModel> slot,
                                  rt::Ref<IPurchasableItem> key);

private:
    void onRemove() override;
    void onSigAction() override;
    void paid(const rt::Ref<IPurchaseResponse>& response);
    void ended() { dismissOverlay(true); }

    const rt::Ref<SlotLevelLockedOverlay> _view;
    const rt::Ref<IMobileSlotModel> _slot;
    const rt::Ref<IPurchasableItem> _key;
};

void bindLevelLockOverlay(rt::Core& core);

}  // namespace kelo
