#include "features/lobby/screen/OwnSlotOverlay.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/comps/Comps.hpp"
#include "features/lobby/Navigation.hpp"
#include "features/lobby/screen/SlotOverlays.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/vip/VipPictures.hpp"
#include "model/locale/Locale.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/StartupItems.hpp"
#include "shell/skin/Skinnable.hpp"
#include "shell/widgets/RewardAnimations.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

using Id = TextureId;

SKINNABLE(SlotPurchaseCompleteOverlayView, SimpleMessageOverlay,
          "com.kelo.mobile.slots.nox.view.payment.complete::SlotPurchaseCompleteOverlayView", machineHeight,
          machineY, messageY, rewardSize, rewardFont);

void SlotPurchaseCompleteOverlayView::init() {
    constexpr double GAP = 20;
    SimpleMessageOverlay::init();
    const Point middle{panel().width / 2, double(machineY)};
    addFeast(middle);

    auto tile = add(tileOf(_assets, machine, machineHeight));
    tile->setTouchable(false);
    centre(*tile, {middle.x, middle.y, 0, 0});
    auto sparkles = add(make<SparkleField>(_assets, Size{}));
    sparkles->setPosition(middle);
    sparkles->setScale(1.4);
    sparkles->addFadeAnimation({{-116, -54}, {110, -72}, {104, 50}, {-128, 36}}, true);
    _messageField->setY(messageY);
    _messageField->setHeight(60);
    if (!(_reward.vipPoints > 0)) return;  // NaN when the offer names no points
    auto reward = add(makeReward());
    row({reward.get(), actionButton.get()}, buttonRow(std::max(reward->height(), actionButton->height())),
        GAP);
}

Ref<Container> SlotPurchaseCompleteOverlayView::makeReward() const {
    constexpr double MARGIN = 24;
    auto plate = make<Container>();
    plate->add(getPanel(darkBox(), {rewardSize.x, rewardSize.y}));
    auto card = plate->add(make<VipTierIcon>(_assets, _reward.tierName, VipTierIcon::MEDIUM));
    card->setX(MARGIN);
    centreY(*card, {0, 0, 0, rewardSize.y});
    const double left = card->bounds().right() + MARGIN / 2;
    auto text = plate->add(make<Text>(Size{rewardSize.x - left - MARGIN, rewardSize.y}, rewardFont,
                                      gettext("vip.paymentComplete.obtainedTierPoints",
                                              {{"tier_points", formatNumber(_reward.vipPoints)}})));
    text->setAutoScale(true);
    text->setX(left);
    return plate;
}

Ref<Container> SlotPurchaseCompleteOverlayView::createBackground() {
    return SettingsBackgroundFactory.create(_assets);
}

// ---- CompingSlotOverlayView

SKINNABLE(CompingSlotOverlayView, SlotPurchaseCompleteOverlayView,
          "com.kelo.mobile.slots.nox.view.overlay.comps::CompingSlotOverlayView", invitationY, unlockFont);

CompingSlotOverlayView::CompingSlotOverlayView(const CompatibleAssetsManager& assets,
                                               const Ref<SlotLobbyItemModel>& machine)
    : SlotPurchaseCompleteOverlayView(
          assets,
          {.title = gettext("compSlot.title"),
           .text = gettext("compSlot.weHaveUnlocked", {{"slot", machine->slot->name()}}),
           .action = gettext("compSlot.ctaText")},
          machine, {}) {}

void CompingSlotOverlayView::init() {
    constexpr double HEIGHT = 50;
    SlotPurchaseCompleteOverlayView::init();
    auto line = add(make<Text>(Size{panel().width, HEIGHT}, unlockFont, gettext("compSlot.headInNow")));
    line->setTouchable(false);
    line->setY(invitationY);
}

// ---- Their mediator

void SlotPurchaseCompleteOverlayMediator::onSigAction() {
    _isToBePlayed = true;
    dismissOverlay(true);
}

void SlotPurchaseCompleteOverlayMediator::onRemove() {
    BaseSlotsOverlayMediator::onRemove();
    _startupItem = nullptr;
    if (_isToBePlayed) openMachine(core(), _view->machine->id());
}

// ---- What opens it

namespace {

class ShowSlotPurchaseCompletedOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification& request) override {
        const auto& purchase = *std::any_cast<SlotPurchaseCompleteVO>(&request.body);
        auto slot = core().proxy<SlotsProxy>().getSlotById(purchase.slotId);
        if (!slot) return {};
        return make<SlotPurchaseCompleteOverlayMediator>(make<SlotPurchaseCompleteOverlayView>(
            assets(),
            Message{.title = gettext("slotpurchased.title"),
                    .text = gettext("slotpurchased.description"),
                    .action = gettext("compSlot.ctaText")},
            squareOf(core(), slot),
            SlotPurchaseCompleteOverlayView::Reward{purchase.tierName, purchase.vipPoints}));
    }
};

// Shows only the first of several presents. The tiles in the lobby show that the others are unlocked, too.
class ShowCompSlotOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification& request) override {
        const auto* presents = request.find<ShowCompOverlayVO>();
        if (!presents || presents->comps.empty()) return {};
        const std::string id = slotOf(*presents->comps.front());
        auto slot = core().proxy<SlotsProxy>().getSlotById(id);
        if (!slot) {
            logger<CompingSlotOverlayView>().error("Comped slot not present in metadata skin list: '" + id +
                                                   "'");
            return {};
        }
        return make<SlotPurchaseCompleteOverlayMediator>(
            make<CompingSlotOverlayView>(assets(), squareOf(core(), slot)),
            core().proxy<StartUpProcedureProxy>().hold());
    }
};

}  // namespace

void bindOwnSlotOverlay(Core& core) {
    core.bind<ShowCompSlotOverlayCommand>(NotesShowSlotsOverlay::SHOW_COMP_SLOT_OVERLAY);
    core.bind<ShowSlotPurchaseCompletedOverlayCommand>(
        NotesShowSlotsOverlay::SHOW_SLOT_PURCHASE_COMPLETE_OVERLAY);
}

}  // namespace kelo
