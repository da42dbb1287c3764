#include "features/profile/ProfileBar.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/awards/Rewards.hpp"
#include "model/player/VipProxy.hpp"
#include "shell/overlay/OverlayContainer.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

SKINNABLE(ProfileBar, Skinned, "com.kelo.mobile.slots.nox.view.profile::ProfileBar", spacerX, vipTabOffset,
          slotTextScale);

void ProfileBar::init() {
    applyComponentSkin(*this);
    setX(std::floor(_stageBounds.x));
    _background = add(getImage(TextureId::STATUS_BAR_BG));

    auto addButton = [&](const char* icon) {
        // The button's face, without the shadow below it, as a part of the picture's height.
        constexpr double FACE = 0.92;
        auto button = getButton({.up = TextureId::BTN_SMALL_BLUE, .down = TextureId::BTN_SMALL_BLUE_OVER});
        button->setLabelArea({0, 0, button->width(), FACE * button->height()});
        button->setIcon(getImage(icon));
        return add(button);
    };
    lobbyButton = addButton(TextureId::SB_ICON_BACK_TO_LOBBY);
    lobbyButton->name = "lobby";
    homeButton = addButton(TextureId::SB_ICON_BACK_TO_START);
    settingsButton = addButton(TextureId::SB_SETTINGS_ICON);
    settingsButton->name = "settings";

    vipTab = make<VipTab>(_assets);

    const int half = int(_stageBounds.width / 2);  // until makeRoomForSlot() sets the final widths
    balance = add(make<BalanceView>(_assets, half, true));
    levelProgress = add(make<ExtendedLevelProgressView>(_assets, half));
    add(vipTab);
    makeRoomForSlot(false);
}

// Each half of the bar has a button at the outer edge and a part that fills the rest up to the tab in the middle. In a
// slot, which hides the settings button, the level's part fills its place, too.
void ProfileBar::makeRoomForSlot(bool isInSlot) {
    constexpr double SMALLER = 0.75;
    setScale(isInSlot ? SMALLER : 1);
    const double width = (std::ceil(_stageBounds.right()) - x()) / scaleX(), height = _background->height(),
                 middle = std::floor(width / 2), toTab = std::floor(vipTab->width() / 2) + spacerX,
                 afterButton = 2 * spacerX + lobbyButton->width(), rest = middle - toTab - afterButton;
    _background->setWidth(width);
    balance->layOut(rest, isInSlot ? slotTextScale : 1);
    levelProgress->layOut(isInSlot ? middle - toTab - spacerX : rest, isInSlot ? slotTextScale : 1);

    auto place = [&](Node& part, double x) {
        part.setX(std::floor(x));
        centreY(part, {0, 0, width, height});
    };
    for (CompatibleButton* button : {lobbyButton.get(), homeButton.get()}) place(*button, spacerX);
    place(*settingsButton, width - spacerX - settingsButton->width());
    place(*balance, afterButton);
    place(*levelProgress, middle + toTab);
    vipTab->setPosition({middle - std::floor(vipTab->width() / 2) + vipTabOffset.x, vipTabOffset.y});
}

// Coins fly to the balance, all other rewards to the tab in the middle.
Point ProfileBar::landingPlace(CollectionType type) const {
    constexpr double ON_TAB = 20;  // below the tab's top
    if (type == CollectionType::COINS) return balance->globalAnimationPosition();
    return vipTab->toStage({vipTab->width() / 2, ON_TAB});
}

// ---- Its mediator

ProfileBarMediator::ProfileBarMediator(Ref<ProfileBar> bar)
    : Mediator(NAME), _bar(std::move(bar)), _layers(_bar->parent()) {
    on(NotesViewState::SET_STATE, &ProfileBarMediator::prepareFor);
    on(NotesSlots::ACTIVE_SLOT_LOAD_STARTED, &ProfileBarMediator::hide);
    on(NotesSlots::SLOT_PERFORMED_HANDSHAKE, &ProfileBarMediator::show);
    on(NotesSlots::DISPOSE_ACTIVE_SLOT, &ProfileBarMediator::show);
    on(NotesTessel::GAME_READY, &ProfileBarMediator::show);
    on(NotesLobby::ENOUGH_LOBBY_ICONS_LOADED_TO_SHOW, &ProfileBarMediator::show);
    on(NotesLobbyView::LOBBY_RESET, &ProfileBarMediator::listIsAtItsStart);
    on(NotesLobbyView::LOBBY_SCROLLED, &ProfileBarMediator::listIsScrolled);
    on(NotesVip::UPDATE_VIP_TIER_VIEWS, &ProfileBarMediator::updateVipViews);
    on(NotesPlusMode::PLUS_MODE_ENABLED, &ProfileBarMediator::updateVipViews);
    on(NotesPlusMode::PLUS_MODE_DISABLED, &ProfileBarMediator::updateVipViews);
    on(NotesBonus::UPDATE_ALLOCATION_COUNTER, &ProfileBarMediator::updateVipViews);
    on(NotesPlusMode::PLUS_MODE_GROWL_REMOVED, &ProfileBarMediator::bouncePlusIcon);
    on(NotesGpu::GPU_STARTED, &ProfileBarMediator::updateBuyButton);
    on(NotesOverlay::SEQUENCE_COMPLETED, &ProfileBarMediator::takeTouches);
}

void ProfileBarMediator::onRegister() {
    core().add(make<LevelProgressViewMediator>(_bar->levelProgress));
    core().add(make<BalanceViewMediator>(BalanceViewMediator::NAME, _bar->balance));

    onTap(*_bar->lobbyButton, NotesViewState::GO_TO_LOBBY_SCREEN);
    onTap(*_bar->homeButton, NotesLobbyView::RESET_LOBBY_VIEW_POSITION);
    onTap(*_bar->settingsButton, NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY);
    _bar->vipTab->sigTapTab.add(this, [this] { send(NotesVip::SHOW_VIP_OVERLAY, {}); });
    _bar->vipTab->sigTapPlus.add(this, &ProfileBarMediator::togglePlusGrowl);
    const auto& bonus = core().proxy<BonusAllocationProxy>().bonusCounterModel;
    bonus->sigCountdownStart.add(this, &ProfileBarMediator::updateBuyButton);
    bonus->sigCountdownComplete.add(this, &ProfileBarMediator::updateBuyButton);
    updateBuyButton();
    listIsAtItsStart();
    hide();
    _bar->lobbyButton->setVisible(false);
    _bar->homeButton->setVisible(false);
}

void ProfileBarMediator::onTap(CompatibleButton& button, const Note<>& note) {
    button.sigClick.add(this, [this, note] {
        send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
        send(note);
    });
}

class ProfileBarMediator::Light final : public Object {
public:
    Light(ProfileBarMediator& owner, OverlayContainerView& overlays, const OverlayVO& covering)
        : _owner(&owner), _covering(covering), _place(owner._layers->indexOf(*owner._bar)) {
        owner._light = this;
        if (covering) covering->view->showHeading(false);
        overlays.add(*owner._bar);
        owner._bar->setTouchable(false);
    }

private:
    void onClose() override {
        _owner->_light = nullptr;
        if (_covering && !_covering->view->closed()) _covering->view->showHeading(true);
        if (_owner->_bar->closed()) return;
        _owner->layers().addAt(*_owner->_bar, _place);
        _owner->_bar->setTouchable(true);
    }

    const Ref<ProfileBarMediator> _owner;
    const OverlayVO _covering;  // the pop-up below the bar, whose heading is hidden; may be null
    const std::size_t _place;
};

Ref<Object> ProfileBarMediator::light() {
    if (_light) return Ref<Object>(_light);
    auto* overlays = dynamic_cast<OverlayContainerMediator*>(core().mediator(OverlayContainerMediator::NAME));
    if (!overlays || !overlays->view().isGlassShown()) return {};
    return make<Light>(*this, overlays->view(), core().proxy<OverlayProxy>().activeOverlay());
}

void ProfileBarMediator::updateVipViews() {
    const VipProxy& vip = core().proxy<VipProxy>();
    const bool isKnown = vip.vipProfile() != VipProfile::MISSING;
    _bar->vipTab->show({.tierName = isKnown ? std::string(vip.vipProfile()->tierName) : "",
                        .hasPlus = vip.plusModeEnabled(),
                        .isLastDay = vip.plusModeDaysRemaining() < 1});
    updateBuyButton();
}

void ProfileBarMediator::updateBuyButton() {
    _bar->balance->buyCoinsButton()->updateFlags(buyButtonFlags(core()));
}

void ProfileBarMediator::togglePlusGrowl() {
    send(core().mediator("PlusModeGrowlMediator") ? NotesPlusMode::REMOVE_PLUS_MODE_GROWLS
                                                  : NotesPlusMode::SHOW_PLUS_MODE_STANDARD_GROWL);
}

void ProfileBarMediator::prepareFor(GameState state) {
    const bool isInSlot = isPlaying(state), isLobby = state == GameState::LOBBY;
    hide();
    _bar->makeRoomForSlot(isInSlot);
    _bar->lobbyButton->setVisible(isInSlot);
    _bar->settingsButton->setVisible(!isInSlot);
    _bar->homeButton->setVisible(isLobby);
    if (!isLobby) listIsAtItsStart();  // the lobby's list tells its place before this
}

}  // namespace kelo
