#include "features/lobby/screen/DownloadSlotOverlay.hpp"

#include "common/notes/LobbyNotes.hpp"
#include "common/utils/Text.hpp"
#include "features/lobby/screen/SlotOverlays.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/locale/Locale.hpp"
#include "model/machines/SlotLoads.hpp"
#include "runtime/display/Effect.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(DownloadSlotOverlay, SimpleMessageOverlay,
          "com.kelo.mobile.slots.nox.view.overlay.slot::DownloadSlotOverlay", mobileDownloadFontStyle,
          headingStyle);

DownloadSlotOverlay::DownloadSlotOverlay(const CompatibleAssetsManager& assets,
                                         Ref<SlotLobbyItemModel> machine)
    : SimpleMessageOverlay(assets, {.title = "DOWNLOAD REQUIRED", .action = "DOWNLOAD", .close = "CANCEL"}),
      _machine(std::move(machine)) {}

void DownloadSlotOverlay::init() {
    constexpr double HEIGHT = 304, TOP = 84, GAP = 36, HEADING = 64;
    SimpleMessageOverlay::init();
    auto cross = add(BaseSlotsOverlayView::createCloseButton());
    cross->sigClick.add(this, [this] { sigCrossed.dispatch(); });

    _tile = add(tileOf(_assets, _machine, HEIGHT));
    _tile->setPosition({phoneOrTablet(206, 188) - std::floor(_tile->width() / 2), TOP});
    const double left = _tile->bounds().right() + GAP;
    _area = {left, TOP, panel().width - left - GAP, HEIGHT};
    _heading = add(make<Text>(Size{_area.width, HEADING}, headingStyle));
    _heading->setPosition({_area.x, _area.y});
    _heading->setAutoScale(true);
    showQuestion({_area.x, _area.y + HEADING, _area.width, _area.height - HEADING});
    show(State::asking);
}

void DownloadSlotOverlay::showQuestion(const Rect& area) {
    constexpr double MARGIN = 24, SHADE = 0.42;
    _question = add(make<Container>());
    _question->setPosition({area.x, area.y});
    _question->add(getPanel(plainBox(0), {area.width, area.height}))->setAlpha(SHADE);
    auto text = _question->add(make<Text>(Size{area.width - 2 * MARGIN, area.height - 2 * MARGIN},
                                          mobileDownloadFontStyle,
                                          "Are you sure you want to download this on a mobile connection?\n"
                                          "It would be quicker to download it on a WIFI connection"));
    text->setPosition({MARGIN, MARGIN});
    text->setAutoScale(true);
}

void DownloadSlotOverlay::show(State state) {
    constexpr double GREY = 2. / 3;
    struct Look {
        const char *title, *message, *left, *right;
    };
    static constexpr Look LOOKS[] = {
        {"DOWNLOAD REQUIRED", "Mobile Connection Detected", "CANCEL", "DOWNLOAD"},
        {"DOWNLOAD REQUIRED", "Want to play another slot while you wait?", "STOP DOWNLOAD", "LOBBY"},
        {"DOWNLOAD REQUIRED", "Want to play another slot while you wait?", "STOP DOWNLOAD", "CLOSE"},
        {"DOWNLOAD COMPLETE", "Would you like to play this game?", "NO THANKS", ""}};
    _state = state;
    const Look& look = LOOKS[int(state)];
    _titleField->setText(look.title);
    _question->setVisible(state == State::asking);
    _heading->setText(look.message);
    if (state != State::asking) {
        _heading->setHeight(_area.height);
        _heading->setWidth(_area.width);
        balance(*_heading);
        centreX(*_heading, _area);
    }
    closeButton->setText(look.left);
    actionButton->setText(state == State::ready ? StringTools::toUpperCase(gettext("playButtonLabel"))
                                                : look.right);
    ColourMatrix grey{};
    for (int part = 0; part < 3; ++part) grey[part][part] = GREY;
    grey[3][3] = 1;
    _tile->setEffect(state == State::ready ? nullptr : make<ColourEffect>(grey));
}

// ---- Its mediator

DownloadSlotOverlayMediator::DownloadSlotOverlayMediator(Ref<DownloadSlotOverlay> view,
                                                         Ref<IMobileSlotModel> slot)
    : BaseSlotsOverlayMediator(SlotsMediatorName::DOWNLOAD_SLOT_OVERLAY, view),
      _view(std::move(view)),
      _slot(std::move(slot)) {
    on(NotesLobby::REDRAW_LOBBY_ICON, &DownloadSlotOverlayMediator::update);
    on(NotesToolsExt::SIGNAL_STRENGTH_CHANGED, &DownloadSlotOverlayMediator::followNetwork);
    on(NotesSlots::DOWNLOAD_SLOT_ERROR, &DownloadSlotOverlayMediator::failed);
}

void DownloadSlotOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    _view->sigCrossed.add(this, [this] { dismissOverlay(true); });
    // The download may have gone on while the overlay waited in the queue.
    if (_slot->isDownloaded())
        _view->show(DownloadSlotOverlay::State::ready);
    else
        followNetwork();
}

void DownloadSlotOverlayMediator::onRemove() {
    BaseSlotsOverlayMediator::onRemove();
    if (!_willPlay) return;
    if (auto tile = core().proxy<LobbyIconsProxy>().getSlotItem(_slot->id()))
        send(NotesLobby::SLOT_ICON_SELECTED, tile);
}

void DownloadSlotOverlayMediator::update(const Ref<ILobbyItemModel>& tile) {
    if (tile->id() == _slot->id() && _slot->isDownloaded()) _view->show(DownloadSlotOverlay::State::ready);
}

void DownloadSlotOverlayMediator::followNetwork() {
    using State = DownloadSlotOverlay::State;
    auto& loads = core().proxy<SlotLoadManagerProxy>();
    if (!loads.containsLoadForSlot(*_slot)) return;
    loads.awaitSlot(*_slot);
    const SignalType network = core().proxy<ApplicationStatusProxy>().signalStrength.signalType;
    _view->show(network == SignalType::GSM ? State::downloadingMobile : State::downloadingWifi);
}

// The message about the error takes the place of this overlay.
void DownloadSlotOverlayMediator::failed(const SlotLoadFailure& failure) {
    if (failure.slot->id() == _slot->id()) dismissOverlay(true);
}

void DownloadSlotOverlayMediator::onSigClose() {
    if (core().proxy<SlotLoadManagerProxy>().containsLoadForSlot(*_slot))
        send(NotesSlots::CANCEL_SLOT_DOWNLOAD, _slot);
    dismissOverlay(true);
}

void DownloadSlotOverlayMediator::onSigAction() {
    if (_view->state() == DownloadSlotOverlay::State::asking) {
        send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, _slot);
        return followNetwork();
    }
    _willPlay = _slot->isDownloaded();
    dismissOverlay(true);
}

}  // namespace kelo
