#include "features/lobby/screen/LevelLockOverlay.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/lobby/screen/SlotOverlays.hpp"
#include "features/payments/PurchaseResponse.hpp"
#include "features/payments/StorePurchase.hpp"
#include "model/locale/Locale.hpp"
#include "model/machines/SlotStatus.hpp"
#include "model/offers/OfferLoads.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The banner

SKINNABLE(VipRewardCornerBanner, Skinned,
          "com.kelo.mobile.slots.nox.view.overlay.slot::VipRewardCornerBanner", pointsFont, labelFont,
          fontConfig);

void VipRewardCornerBanner::init() {
    applyComponentSkin(*this);
    _ribbon = add(getImage(TextureId::POPUP_GFX_CORNER_BANNER));
    const auto& [x, y, width, height] = fontConfig;
    auto lines = add(make<Container>());
    lines->setPosition({x, y});
    lines->setRotation(-M_PI / 4);
    const std::string points =
        gettext("vip.paymentComplete.obtainedTierPoints", {{"tier_points", formatNumber(_points)}});
    lines->add(make<Text>(Size{width, height}, pointsFont, points))->setAutoScale(true);
    lines->add(make<Text>(Size{width, height}, labelFont, gettext("vip.cornerBanner.label")))->setY(height);
    setTouchable(false);
}

// ---- The view

static Message lockMessage(const SlotLobbyItemModel& machine, const Ref<SlotLobbyListRenderer>& tile,
                           const Ref<IPurchasableItem>& key) {
    return {.title = gettext("_overlay_slotLocked_title"),
            .text = gettext(key ? "_overlay_slotLocked_purchasenow" : "_overlay_slotLocked_bottomline"),
            .action = key ? std::string(key->nominalValueAsString) : "",
            .picture = tile,
            .fact = gettext("_overlay_slotLocked_tagline", {{"level", int(machine.slot->requiredLevel())}})};
}

SKINNABLE(SlotLevelLockedOverlay, SimpleMessageOverlay,
          "com.kelo.mobile.slots.nox.view.overlay.slot::SlotLevelLockedOverlay", btnPay2UnlockStyle,
          cornerBannerOffset, feedbackHeaderStyle, feedbackBodyStyle);

SlotLevelLockedOverlay::SlotLevelLockedOverlay(const CompatibleAssetsManager& assets,
                                               const SlotLobbyItemModel& machine,
                                               const Ref<SlotLobbyListRenderer>& tile,
                                               Ref<IPurchasableItem> key)
    : SimpleMessageOverlay(assets, lockMessage(machine, tile, key)), _tile(tile), _key(std::move(key)) {}

void SlotLevelLockedOverlay::init() {
    constexpr double TOP = 84;
    SimpleMessageOverlay::init();
    const Point middle{phoneOrTablet(232., 212.), TOP + _tile->height() / 2};
    addRays(middle);
    _tile->setPosition({middle.x - std::floor(_tile->width() / 2), TOP});
    const double right = _tile->bounds().right();
    centreX(*_messageField, {right, 0, panel().width - right, 0});
    const double points = _key ? double(_key->vipTierPointsAwardForPurchase) : 0;
    if (!(points > 0)) return;
    _banner = add(make<VipRewardCornerBanner>(_assets, points));
    _banner->setPosition({panel().width - _banner->width() - cornerBannerOffset.x,
                          panel().height - _banner->height() - cornerBannerOffset.y});
}

Ref<CompatibleButton> SlotLevelLockedOverlay::createActionButton() {
    if (_key) actionButtonStyle = btnPay2UnlockStyle;
    return SimpleMessageOverlay::createActionButton();
}

void SlotLevelLockedOverlay::changeToProcessingMode() {
    constexpr double MARGIN = 80, TITLE = 90, ABOVE_MIDDLE = 110;
    for (Node* part :
         std::initializer_list<Node*>{_tile.get(), _messageField.get(), actionButton.get(), _banner.get()})
        if (part) part->setVisible(false);
    const double width = panel().width - 2 * MARGIN, top = std::floor(panel().height / 2) - ABOVE_MIDDLE;
    auto title = add(make<Text>(Size{width, TITLE}, feedbackHeaderStyle, gettext("paymentProcessing")));
    title->setAutoScale(true);
    title->setPosition({MARGIN, top});
    add(make<Text>(Size{width, panel().height - top - TITLE - MARGIN}, feedbackBodyStyle,
                   gettext("paymentProcessingInfo")))
        ->setPosition({MARGIN, top + TITLE});
}

// ---- Its mediator

Pay2UnlockSlotOverlayMediator::Pay2UnlockSlotOverlayMediator(Ref<SlotLevelLockedOverlay> view,
                                                             Ref<IMobileSlotModel> slot,
                                                             Ref<IPurchasableItem> key)
    : BaseSlotsOverlayMediator(uniqueMediatorName(), view),
      _view(std::move(view)),
      _slot(std::move(slot)),
      _key(std::move(key)) {
    using Self = Pay2UnlockSlotOverlayMediator;
    on(NotesPayment::PAYMENT_COMPLETE, &Self::paid);
    on(NotesPayment::PAYMENT_ERROR, &Self::ended);
    on(NotesShowSlotsOverlay::SHOW_SLOT_PURCHASE_COMPLETE_OVERLAY, &Self::ended);
    makeWayForErrors();
}

void Pay2UnlockSlotOverlayMediator::onSigAction() {
    if (!_key) return dismissOverlay(true);
    send(NotesPayment::PAY_TO_UNLOCK_GAME, _slot);
}

void Pay2UnlockSlotOverlayMediator::onRemove() {
    core().proxy<PurchaseProxy>().leaveToStore();
    BaseSlotsOverlayMediator::onRemove();
}

// A purchase of coins that was paid for earlier may be completed meanwhile. The SKUs are compared, because the item
// itself is another one once the offers have been loaded again.
void Pay2UnlockSlotOverlayMediator::paid(const Ref<IPurchaseResponse>& response) {
    if (_key && response->item->sku == _key->sku) _view->changeToProcessingMode();
}

namespace {

class ShowSlotLevelLockedOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification& request) override {
        constexpr double HEIGHT = 304;
        const auto item = request.read<Ref<ILobbyItemModel>>().as<SlotLobbyItemModel>();
        const auto machine = squareOf(core(), item->slot, item->marks);
        const auto key = SlotPlayableStatus(core()).hasPrice(*item->slot)
                             ? core().proxy<PaymentsProxy>().slotKey()
                             : nullptr;
        return make<Pay2UnlockSlotOverlayMediator>(
            make<SlotLevelLockedOverlay>(assets(), *machine, tileOf(assets(), machine, HEIGHT), key),
            item->slot, key);
    }
};

}  // namespace

void bindLevelLockOverlay(Core& core) {
    core.bind<ShowSlotLevelLockedOverlayCommand>(NotesShowSlotsOverlay::SHOW_SLOT_LEVEL_LOCKED_OVERLAY);
}

}  // namespace kelo
