#include "features/lobby/screen/LobbyList.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "features/lobby/screen/Tutorial.hpp"
#include "model/locale/Locale.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/screen/StartupItems.hpp"

namespace kelo {

using namespace rt;

namespace {

constexpr double LOBBY_ICONS_GAP_HORIZONTAL = 30, LOBBY_ICONS_GAP_VERTICAL = 24,  // between pictures
    SCROLL_RESET_THRESHOLD = 250;  // up to this position, the list counts as being at its start

int cellsOf(LobbySkinStyleSize size) {
    return size == LobbySkinStyleSize::QUAD ? 4 : size == LobbySkinStyleSize::TOWER ? 2 : 1;
}

// Messages are as tall as a column, so they must not stand within one.
std::size_t placeOfMessages(const List<SlotLobbyItemModel>& slots) {
    auto isSquare = [&](std::size_t i) {
        return i < slots.size() && slots[i]->size == LobbySkinStyleSize::SQUARE;
    };
    const std::size_t place = !isSquare(0) ? 1 : isSquare(1) ? 0 : 2;
    return std::min(place, slots.size());
}

}  // namespace

// ---- The view

LobbyList::LobbyList(const CompatibleAssetsManager& assets, Size size, bool useGameControl)
    : ScrollView(size, Axis::x), _assets(assets), _useGameControl(useGameControl) {}

void LobbyList::init() {
    ScrollView::init();
    setClip({});  // no clipping, since ribbons stand out
    sigScrolled.add(this, &LobbyList::showTilesInSight);
    sigFinished.add(this, &LobbyList::checkPosition);
}

const Rect& LobbyList::pictureOf(LobbySkinStyleSize size) const {
    return size == LobbySkinStyleSize::QUAD    ? _pictures.icon_2x2
           : size == LobbySkinStyleSize::TOWER ? _pictures.icon_1x2
                                               : _pictures.icon_1x1;
}

void LobbyList::setLobbyIcons(const List<SlotLobbyItemModel>& slots, const List<ILobbyItemModel>& messages) {
    std::vector<Ref<ILobbyItemModel>> items(slots.begin(), slots.end());
    items.insert(items.begin() + placeOfMessages(slots), messages.begin(), messages.end());

    std::vector<Place> old = std::exchange(_places, {});
    arrange(items);
    for (Place& place : _places) {
        auto same =
            std::ranges::find_if(old, [&](const Place& one) { return one.item->id() == place.item->id(); });
        if (same == old.end() || !same->tile || !same->tile->setListItem(place.item)) continue;
        place.tile = std::exchange(same->tile, nullptr);
        place.tile->setPosition({place.area.x, place.area.y});
    }
    for (Place& place : old)
        if (place.tile) place.tile->close();
    measure();
    showTilesInSight();
}

// Fills one column after the other, from top to bottom.
void LobbyList::arrange(const std::vector<Ref<ILobbyItemModel>>& items) {
    const int rows = phoneOrTablet(1, 2);
    const Rect& cell = _pictures.icon_1x1;
    int next = 0;
    _length = 0;
    for (const auto& item : items) {
        const int cells = cellsOf(item->size);
        if (cells > 1 && next % rows) ++next;
        const Rect& picture = pictureOf(item->size);
        const double x = next / rows * (cell.width + LOBBY_ICONS_GAP_HORIZONTAL) + LOBBY_ICONS_GAP_HORIZONTAL,
                     y = next % rows * (cell.height + LOBBY_ICONS_GAP_VERTICAL);
        _places.push_back({item, {x, y, picture.width, picture.height}, nullptr});
        _length = std::max(_length, x + picture.width + LOBBY_ICONS_GAP_HORIZONTAL);
        next += cells;
    }
}

// Tiles are created a little ahead, so that their pictures are loaded before they come into sight.
void LobbyList::showTilesInSight() {
    const double left = scrollPosition(), right = left + size().width, ahead = size().width / 2;
    for (Place& place : _places) {
        const Rect& area = place.area;
        if (area.right() < left - ahead || area.x > right + ahead) {
            if (place.tile) std::exchange(place.tile, nullptr)->close();
            continue;
        }
        if (!place.tile) {
            place.tile = content().add(tileOf(place));
            place.tile->setPosition({area.x, area.y});
        }
        place.tile->setVisible(isInSight(place));
    }
}

bool LobbyList::isInSight(const Place& place) const {
    return place.area.right() + LOBBY_ICONS_GAP_HORIZONTAL > scrollPosition() &&
           place.area.x < scrollPosition() + size().width;
}

Ref<LobbyListRenderer> LobbyList::tileOf(const Place& place) {
    const Size picture{place.area.width, place.area.height};
    Ref<LobbyListRenderer> tile;
    if (auto slot = place.item.as<SlotLobbyItemModel>())
        tile = make<SlotLobbyListRenderer>(_assets, slot, picture, _useGameControl);
    else
        tile = make<LobbyListRenderer>(_assets, place.item, picture);
    tile->sigSelected.add(this,
                          [this, tile = tile.get()] { sigItemTouched.dispatch(tile->listItemModel()); });
    tile->sigPictureDamaged.add(
        this, [this, tile = tile.get()] { sigPictureDamaged.dispatch(tile->listItemModel()); });
    return tile;
}

void LobbyList::redrawIcon(const Ref<ILobbyItemModel>& item) {
    for (const Place& place : _places)
        if (place.item == item && place.tile) place.tile->redraw();
    _sigIconChanged.dispatch(item);
}

Ref<LobbyListRenderer> LobbyList::liftFirstPlayable(double room) {
    for (const Place& place : _places) {
        auto item = place.item.as<SlotLobbyItemModel>();
        if (!item || item->isLocked() || item->slot->isP2POnly() || item->slot->requiredLevel() > 1) continue;
        if (place.area.right() - scrollPosition() + room > size().width)
            setScrollPosition(place.area.x - LOBBY_ICONS_GAP_HORIZONTAL);
        auto tile = tileOf(place);
        tile->setPosition(content().toStage({place.area.x, place.area.y}));
        _sigIconChanged.add(tile.get(), [tile = tile.get()](const Ref<ILobbyItemModel>& changed) {
            if (changed == tile->listItemModel()) tile->redraw();
        });
        return tile;
    }
    return {};
}

void LobbyList::showUnlockedSlots(bool mayMove) {
    const Place* last = nullptr;
    for (const Place& place : _places)
        if (auto item = place.item.as<SlotLobbyItemModel>(); item && item->slot->isRecentlyUnlocked)
            last = &place;
    if (!last) return;
    if (!mayMove || isScrolling() || isInSight(*last)) return unlockSlots();
    scrollTo(last->area.x - LOBBY_ICONS_GAP_HORIZONTAL, 0.6_s);
    sigFinished.once(this, &LobbyList::unlockSlots);
}

void LobbyList::unlockSlots() {
    for (const Place& place : _places) {
        auto item = place.item.as<SlotLobbyItemModel>();
        if (!item || !item->slot->isRecentlyUnlocked) continue;
        if (auto tile = place.tile.as<SlotLobbyListRenderer>()) tile->unlock();
        item->slot->isRecentlyUnlocked = false;
    }
}

void LobbyList::setScrollPosition(double position) {
    scrollTo(position);
    checkPosition();
}

void LobbyList::returnToStart() {
    scrollTo(0, scrollPosition() / std::max(_length, 1.) * 1_s);
}

void LobbyList::checkPosition() {
    const bool isAtStart = scrollPosition() <= SCROLL_RESET_THRESHOLD;
    if (std::exchange(_isAtStart, isAtStart) != isAtStart) sigPositionReset.dispatch(isAtStart);
}

// ---- Its mediator

LobbyListMediator::LobbyListMediator(Ref<LobbyList> list) : Mediator(NAME), _list(std::move(list)) {
    on(NotesLobby::LOBBY_ICONS_UPDATED, &LobbyListMediator::drawTiles);
    on(NotesLobby::REDRAW_LOBBY_ICON, &LobbyListMediator::redraw);
    on(NotesLobbyView::RESET_LOBBY_VIEW_POSITION, &LobbyListMediator::returnToStart);
    on(NotesLobby::ENOUGH_LOBBY_ICONS_LOADED_TO_SHOW, &LobbyListMediator::showHint);
}

void LobbyListMediator::onRegister() {
    _list->sigItemTouched.add(this, &LobbyListMediator::select);
    _list->sigPictureDamaged.add(
        this, [this](const Ref<ILobbyItemModel>& item) { send(NotesLobby::REMOVE_CORRUPT_ICON, item); });
    _list->sigPositionReset.add(this, &LobbyListMediator::tellPosition);
    drawTiles();
    _list->setScrollPosition(core().proxy<LobbyIconsProxy>().currentLobbyPosition);
    loop().after(this, 0.75_s, [this] {
        _hasSettled = true;
        _list->showUnlockedSlots(true);
    });
}

void LobbyListMediator::drawTiles() {
    const auto& icons = core().proxy<LobbyIconsProxy>();
    _list->setLobbyIcons(icons.slotLobbyItems(), icons.motdLobbyItems());
    if (_hasSettled) _list->showUnlockedSlots(false);
}

void LobbyListMediator::showHint() {
    const double room = phoneOrTablet(560, 500);  // for the hint's arrow and cards
    if (core().proxy<StartUpProcedureProxy>().isGreeting() ||
        !core().proxy<MobileSessionProxy>().isNewUser() ||
        !core().proxy<TutorialProxy>().mayShow(TutorialType::FIRST_SLOT))
        return;
    if (auto tile = _list->liftFirstPlayable(room))
        send(NotesTutorial::SHOW_TUTORIAL_ARROW,
             {TutorialType::FIRST_SLOT, gettext("tutorialPlayLagoaTitle"),
              gettext("tutorialPlayLagoaMessage"), tile, &tile->sigSelected});
}

void LobbyListMediator::select(const Ref<ILobbyItemModel>& item) {
    const auto message = item.as<MotdLobbyItemModel>();
    if (!message && core().mediator(SlotsMediatorName::SOCIAL_PANEL)) return;  // the tap closes that panel
    core().proxy<LobbyIconsProxy>().currentLobbyPosition = _list->scrollPosition();
    send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
    if (message)
        send(NotesApplication::EXECUTE_MOTD_CLICK_NOTIFICATION, message->message);
    else
        send(NotesLobby::SLOT_ICON_SELECTED, item);
}

void LobbyListMediator::returnToStart() {
    core().proxy<LobbyIconsProxy>().currentLobbyPosition = 0;
    _list->returnToStart();
}

void LobbyListMediator::tellPosition(bool isAtStart) {
    send(isAtStart ? NotesLobbyView::LOBBY_RESET : NotesLobbyView::LOBBY_SCROLLED);
}

}  // namespace kelo
