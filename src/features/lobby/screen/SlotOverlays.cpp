#include "features/lobby/screen/SlotOverlays.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/lobby/LobbyPictures.hpp"
#include "features/lobby/Navigation.hpp"
#include "features/lobby/screen/DownloadSlotOverlay.hpp"
#include "model/locale/Locale.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

Ref<SlotLobbyItemModel> squareOf(Core& core, const Ref<IMobileSlotModel>& slot,
                                 SlotLobbyItemModel::Marks marks) {
    auto machine = make<SlotLobbyItemModel>(slot, LobbySkinStyleSize::SQUARE, marks);
    auto& pictures = core.proxy<LobbyPicturesProxy>();
    machine->picture = pictures.get(slot, machine->size);
    pictures.sigArrived.add(machine.get(),
                            [&pictures, machine = machine.get()](const Ref<IMobileSlotModel>& slot) {
                                if (slot->id() != machine->id()) return;
                                machine->picture = pictures.get(slot, machine->size);
                                machine->sigPicture.dispatch();
                            });
    return machine;
}

Ref<SlotLobbyListRenderer> tileOf(const CompatibleAssetsManager& assets,
                                  const Ref<SlotLobbyItemModel>& machine, double height) {
    const LobbyFileUtils pictures;
    const auto& [x, y, pictureWidth, pictureHeight] = pictures.icon_1x1;
    auto tile = make<SlotLobbyListRenderer>(assets, machine, Size{pictureWidth, pictureHeight}, false, true);
    tile->setScale(height / tile->height());
    return tile;
}

// ---- Premium machines

SKINNABLE(SlotP2PLockedOverlay, SimpleMessageOverlay,
          "com.kelo.mobile.slots.nox.view.overlay.slot::SlotP2PLockedOverlay", machineHeight, machineY);

void SlotP2PLockedOverlay::init() {
    constexpr double MARGIN = 8, BELOW = 23;
    SimpleMessageOverlay::init();
    showMachine();
    const double middle = panel().width / 2;
    addRays({middle, machineY + machineHeight / 2.});
    for (int side : {1, -1}) {  // a dark band on which the machine stands
        auto half = _background->add(getImage(TextureId::POPUP_GFX_SHADOW_LEFT));
        half->setScaleX(side);
        half->setPosition({middle - side * half->width(), _tile->bounds().bottom() + BELOW - half->height()});
    }
    for (int side : {-1, 1}) {
        auto coins = add(getImage(TextureId::POPUP_GFX_GAME_UNLOCKED_COIN));
        coins->setScaleX(-side);
        coins->setPosition({_tile->x() + (side < 0 ? -coins->width() : _tile->width() + coins->width()),
                            _tile->bounds().bottom() - coins->height()});
    }
    const double top = _tile->bounds().bottom() + MARGIN;
    _messageField->setY(top);
    _messageField->setHeight(actionButton->y() - top - MARGIN);
}

void SlotP2PLockedOverlay::showMachine() {
    if (_tile) _tile->close();
    _tile = add(tileOf(_assets, _machine, machineHeight));
    _tile->setPosition({std::floor((panel().width - _tile->width()) / 2), double(machineY)});
}

// ---- Machines that have been unlocked

static Message unlockedMessage(bool isLast) {
    return {.title = gettext("unlockedGameTitle"),
            .text = gettext("unlockedGameDescription"),
            .action = gettext(isLast ? "unlockedGameLobbyButtonLabel" : "unlockedGameNextItem"),
            .close = gettext("unlockedGameSkipButtonLabel")};
}

SKINNABLE(UnlockedSlotOverlay, SlotP2PLockedOverlay,
          "com.kelo.mobile.slots.nox.view.overlay.slot::UnlockedSlotOverlay");

UnlockedSlotOverlay::UnlockedSlotOverlay(const CompatibleAssetsManager& assets,
                                         std::vector<Ref<SlotLobbyItemModel>> machines)
    : SlotP2PLockedOverlay(assets, unlockedMessage(machines.size() == 1), machines.front()),
      _next(machines.rbegin(), machines.rend() - 1) {}

void UnlockedSlotOverlay::init() {
    SlotP2PLockedOverlay::init();
    auto cross = add(BaseSlotsOverlayView::createCloseButton());
    cross->sigClick.add(this, [this] { sigCrossed.dispatch(); });
}

bool UnlockedSlotOverlay::showNext() {
    if (_next.empty()) return false;
    _machine = _next.back();
    _next.pop_back();
    showMachine();
    actionButton->setText(unlockedMessage(_next.empty()).action);
    return true;
}

void UnlockedSlotOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    _view->sigCrossed.add(this, [this] {
        if (!_view->showNext()) dismissOverlay(true);
    });
}

void UnlockedSlotOverlayMediator::onSigAction() {
    if (isDismissing() || _view->showNext()) return;
    dismissOverlay(true);
    // The machine starts when the overlay has closed.
    loop().after(&core(), 0.35_s,
                 [core = &core(), machine = _view->currentSlot()] { openMachine(*core, machine->id()); });
}

// ---- What asks for them

namespace {

class ShowSlotP2PLockedOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification& request) override {
        const auto item = request.read<Ref<ILobbyItemModel>>().as<SlotLobbyItemModel>();
        return make<BaseSlotsOverlayMediator>(
            BaseSlotsOverlayMediator::uniqueMediatorName(),
            make<SlotP2PLockedOverlay>(assets(),
                                       Message{.title = gettext("_lobby_premium_slot"),
                                               .text = gettext("_lobby_premium_slot_description"),
                                               .action = gettext("vip.base.buyCoins")},
                                       squareOf(core(), item->slot)),
            Notification(NotesPayment::OPEN_PAYMENT_OFFERS, {}));
    }
};

class ShowPlayerUnlockedSlotOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification& request) override {
        std::vector<Ref<SlotLobbyItemModel>> machines;
        for (const auto& slot : request.read<std::vector<Ref<IMobileSlotModel>>>())
            machines.push_back(squareOf(core(), slot));
        if (machines.empty()) return {};
        return make<UnlockedSlotOverlayMediator>(make<UnlockedSlotOverlay>(assets(), std::move(machines)));
    }
};

class ShowDownloadSlotOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification& request) override {
        const auto& slot = request.read<Ref<ILobbyItemModel>>().as<SlotLobbyItemModel>()->slot;
        return make<DownloadSlotOverlayMediator>(make<DownloadSlotOverlay>(assets(), squareOf(core(), slot)),
                                                 slot);
    }
};

}  // namespace

void bindSlotOverlays(Core& core) {
    using Notes = NotesShowSlotsOverlay;
    core.bind<ShowSlotP2PLockedOverlayCommand>(Notes::SHOW_SLOT_P2P_LOCKED_OVERLAY);
    core.bind<ShowDownloadSlotOverlayCommand>(Notes::SHOW_DOWNLOAD_SLOT_OVERLAY);
    core.bind<ShowPlayerUnlockedSlotOverlayCommand>(Notes::SHOW_PLAYER_UNLOCKED_SLOT_OVERLAY);
}

}  // namespace kelo
