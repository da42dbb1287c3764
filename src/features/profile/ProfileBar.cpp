#include "features/profile/ProfileBar.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "features/profile/Rewards.hpp"
#include "shell/app/ViewState.hpp"
#include "shell/overlay/OverlayContainer.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

void ProfileBar::init() {
    applyComponentSkin(*this);
    setX(std::trunc(_stageBounds.x));
    auto background = add(getImage(TextureId::STATUS_BAR_BG));
    const double width = std::trunc(_stageBounds.width), height = background->height();
    background->setWidth(width);

    auto addButton = [&](const char* icon) {
        constexpr double FACE = 0.92;  // of the picture, down to the button's lower edge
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

    // Both halves are built alike: from the edge a button, then what fills the rest.
    const double buttonWidth = lobbyButton->width();
    const int rest = int(std::floor(width / 2) - 3 * spacerX - buttonWidth);
    balance = add(make<BalanceView>(_assets, rest));
    levelProgress = add(make<ExtendedLevelProgressView>(_assets, rest));

    auto place = [&](Node& part, double x) {
        part.setX(x);
        centreY(part, {0, 0, width, height});
    };
    place(*lobbyButton, spacerX);
    place(*homeButton, spacerX);
    place(*balance, 2 * spacerX + buttonWidth);
    place(*levelProgress, std::floor(width / 2) + spacerX);
    place(*settingsButton, levelProgress->x() + rest + spacerX);
}

// Coins land on the balance, the rest on the tab in the middle.
Point ProfileBar::landingPlace(CollectionType type) const {
    constexpr double ON_TAB = 20;
    if (type == CollectionType::COINS) return balance->globalAnimationPosition();
    return toStage({std::floor(_stageBounds.width / 2), ON_TAB});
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
}

void ProfileBarMediator::onRegister() {
    core().add(make<LevelProgressViewMediator>(_bar->levelProgress));
    core().add(make<BalanceViewMediator>(BalanceViewMediator::NAME, _bar->balance));

    onTap(*_bar->lobbyButton, NotesViewState::GO_TO_LOBBY_SCREEN);
    onTap(*_bar->homeButton, NotesLobbyView::RESET_LOBBY_VIEW_POSITION);
    onTap(*_bar->settingsButton, NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY);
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
    Light(ProfileBarMediator& owner, OverlayContainerView& overlays)
        : _owner(&owner), _place(owner._layers->indexOf(*owner._bar)) {
        owner._light = this;
        overlays.addAboveGlass(*owner._bar);
        owner._bar->setTouchable(false);
    }

private:
    void onClose() override {
        _owner->_light = nullptr;
        if (_owner->_bar->closed()) return;
        _owner->layers().addAt(*_owner->_bar, _place);
        _owner->_bar->setTouchable(true);
    }

    const Ref<ProfileBarMediator> _owner;
    const std::size_t _place;
};

Ref<Object> ProfileBarMediator::light() {
    if (_light) return Ref<Object>(_light);
    auto* overlays = dynamic_cast<OverlayContainerMediator*>(core().mediator(OverlayContainerMediator::NAME));
    if (!overlays || !overlays->view().isGlassShown()) return {};
    return make<Light>(*this, overlays->view());
}

void ProfileBarMediator::prepareFor(GameState state) {
    const bool isInSlot = isPlaying(state), isLobby = state == GameState::LOBBY;
    hide();
    _bar->lobbyButton->setVisible(isInSlot);
    _bar->settingsButton->setVisible(!isInSlot);
    _bar->homeButton->setVisible(isLobby);
    if (isLobby) listIsAtItsStart();
}

}  // namespace kelo
