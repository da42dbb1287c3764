/*
 * Draws a framed picture and, for machines, lays a ribbon, flags, a lock and a download bar over
 * it as the model demands. Ribbon, frame and lock are built once in init(), while redraw() brings
 * the picture, the shade and the bar up to date with the current model. setListItem() swaps in a
 * newer model and redraws, or refuses it when the parts built once would no longer match. unlock()
 * turns a locked tile into an open one, and redraw() leaves shade and bar alone until the lock is
 * let go.
 */
#include "features/lobby/screen/Tiles.hpp"

#include "features/lobby/LobbyPictures.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

using namespace rt;

namespace {

constexpr std::uint32_t WINE = 0x2E0A10;
// How far square pictures begin inside the frame, so that its round corners cover theirs.
constexpr double INSIDE_FRAME = 5;

// A machine unlocked a moment ago still starts with its lock, so that unlock() has something to
// take off.
bool isShownLocked(const SlotLobbyItemModel& item) {
    return item.marks.isLevelLocked || item.slot->isRecentlyUnlocked;
}

}  // namespace

// ---- Any tile

SKINNABLE(LobbyListRenderer, Skinned, "com.kelo.mobile.slots.nox.view.screen.lobby.list::LobbyListRenderer",
          iconOffsetTop, iconOffsetBottom);

void LobbyListRenderer::init() {
    applyComponentSkin(*this);
    name = _item->id();
    const auto [width, height] = _pictureSize;
    // A picture of 200 by 200 with offsets of 6 and 8 on both axes gives a frame of 214 by 214.
    // This is also what localBounds() reports.
    _frame = {iconOffsetTop.x + width + iconOffsetBottom.x, iconOffsetTop.y + height + iconOffsetBottom.y};
    _picture = add(make<LatePicture>(_pictureSize, make<SlotIconLoader>(_assets, _pictureSize)));
    _picture->setPosition(iconOffsetTop);
    _picture->sigFailed.add(this, [this] { sigPictureDamaged.dispatch(); });
    // The shade lies above the picture but below the frame, which is added later, so darkening
    // leaves the frame as bright as before.
    _shade = add(make<Image>(Size{width - 2 * INSIDE_FRAME, height - 2 * INSIDE_FRAME}));
    _shade->setPosition(iconOffsetTop + Point{INSIDE_FRAME, INSIDE_FRAME});
    _shade->setVisible(false);

    // colour() is virtual, so a machine's tile picks its own frame here. That works because init()
    // runs after construction.
    const std::string id = "sloticons/frame" + std::string(valueOf(colour()));
    const TiledSkin skin{.ids = {id + "Left001", id + "Middle001", "", id + "Left002", "", "", id + "Left003",
                                 id + "Middle003"},
                         .flipLeftToRight = true};
    add(getPanel(skin, _frame));

    _finger = make<PointerTracker>(*this);
    _finger->sigPressed.add(this, [this] { sink(true); });
    _finger->sigReleasedOutside.add(this, [this] { sink(false); });
    _finger->sigReleased.add(this, [this] {
        sink(false);
        sigSelected.dispatch();
    });
    // Named with its class to avoid the override: a machine's tile has no lock yet at this point,
    // and its own redraw() would give a locked machine a download bar.
    LobbyListRenderer::redraw();
}

void LobbyListRenderer::sink(bool isPressed) {
    // A negative pivot draws the tile 5 further right and down while its position, which belongs
    // to whoever placed it, stays untouched.
    setPivot(isPressed ? Point{-5, -5} : Point());
}

bool LobbyListRenderer::setListItem(const Ref<ILobbyItemModel>& item) {
    _item = item;
    redraw();
    return true;
}

void LobbyListRenderer::redraw() {
    // Without a picture in the model, the placeholder or the earlier picture remains.
    if (_item->picture) _picture->show(*_item->picture);
}

void LobbyListRenderer::shade(std::uint32_t colour, double alpha) {
    _shade->setColour(colour);
    _shade->setAlpha(alpha);
    _shade->setVisible(alpha > 0);
}

// ---- A machine

SKINNABLE(SlotLobbyListRenderer, LobbyListRenderer,
          "com.kelo.mobile.slots.nox.view.screen.lobby.list::SlotLobbyListRenderer", ribbonY,
          progressBarOffsetY, flagOffset, flagYUnderRibbon, flagScale, lockY);

void SlotLobbyListRenderer::init() {
    LobbyListRenderer::init();
    // A pop-up goes by the level alone, so a machine that has just been unlocked appears there
    // without a lock.
    _isLocked = _isForOverlay ? _slotItem->marks.isLevelLocked : isShownLocked(*_slotItem);
    if (_isLocked) addLock();
    if (_isForOverlay) {
        // On a pop-up only the picture is refreshed when it arrives. The full redraw() would bring
        // in the download bar.
        _slotItem->sigPicture.add(this, [this] { LobbyListRenderer::redraw(); });
        return setTouchable(false);
    }
    // The ribbon comes before the flags, since addFlags() starts lower when there is one. A locked
    // tile gets its flags at the end of unlock().
    if (std::string text = ribbonText(); !text.empty()) addRibbon(text);
    if (!_isLocked) addFlags();
    redraw();
}

LobbySkinStyleColour SlotLobbyListRenderer::colour() const {
    return _slotItem->marks.isNew ? LobbySkinStyleColour::GOLD : slotModel()->metaDataObject->colour();
}

// The ribbon shows the machine's own text, unless the player should know something else before tapping the tile.
std::string SlotLobbyListRenderer::ribbonText() const {
    const LobbyMetaDataSlotSkin& skin = *slotModel()->metaDataObject;
    const SlotLobbyItemModel::Marks& marks = _slotItem->marks;
    // The first case that fits wins, so the order is the priority: a machine that is both new and
    // seasonal reads as seasonal. Without a header style only the coming-soon text can appear. An
    // empty result means no ribbon.
    if (marks.isLevelLocked) return {};
    if (marks.isComingSoonLocked) return gettext("_lobby_locked_isComingSoon");
    const auto style = skin.headerStyleText();
    if (!style) return {};
    if (marks.isP2PLocked) return gettext("_lobby_premium_slot");
    if (marks.isSeasonal) return gettext("HAUNTED");
    if (skin.headerText.empty()) {
        if (marks.isNew) return gettext("_lobby_locked_NewSlot");
        if (slotModel()->isFeatured()) return gettext("_lobby_locked_Featured");
        if (marks.isHighRoller) return gettext("_lobby_highlimit_title");
    }
    return _useGameControl ? *style : skin.headerText;
}

void SlotLobbyListRenderer::addRibbon(const std::string& text) {
    _ribbon = add(make<LobbyItemTopFlagPanel>(_assets, text, _item->size, colour()));
    _ribbon->setY(ribbonY);
    centreX(*_ribbon, {0, 0, _frame.width, 0});
}

void SlotLobbyListRenderer::addFlags() {
    // The flags hang below each other at the right edge. If the first starts at 40 and is 30 high,
    // the second starts at 70.
    double y = _ribbon ? flagYUnderRibbon : flagOffset.y;
    for (auto [label, id] : {std::pair{FlagTypes::DOUBLE_BETS, "sloticons/bannerDoubleBets"},
                             {FlagTypes::DOUBLE_XP, "sloticons/bannerDoubleXP"}}) {
        if (!slotModel()->metaDataObject->hasFlag(label)) continue;
        auto flag = add(getImage(id));
        // Scaled before its width and height are read, as both the right alignment and the next
        // flag depend on them.
        if (_item->size != LobbySkinStyleSize::QUAD) flag->setScale(flagScale);
        flag->setPosition({_frame.width - flag->width() + flagOffset.x, y});
        y += flag->height();
    }
}

void SlotLobbyListRenderer::addLock() {
    shade(WINE, 0.6);
    _lock = add(make<LockedHeader>(_assets, slotModel()->requiredLevel(),
                                   _item->size == LobbySkinStyleSize::QUAD, _slotItem->marks.isPurchasable));
    // Centred by the plate, not by the whole header, as the header's origin is the plate's corner.
    // Rounding down keeps it on whole pixels: a plate of 200 in a frame of 301 goes to 50, not
    // 50.5.
    _lock->setPosition(
        {std::floor((_frame.width - _lock->plateWidth()) / 2), std::floor(lockY * _frame.height)});
}

void SlotLobbyListRenderer::unlock() {
    // Does nothing on a tile that isn't locked, so a second call can't start the animation again.
    if (!std::exchange(_isLocked, false)) return;
    loop().after(_lock.get(), 0.5_s, &LockedHeader::unlockGame);
    // The shade is gone after 0.8 s, when the header is still fading. Dropping _lock then lets
    // redraw() work again and catch up with what changed in the meantime, while the header
    // finishes and closes itself.
    fade(*_shade, 0, 0.3_s).delay(0.5_s).sigDone.add(this, [this] {
        _lock = nullptr;
        addFlags();
        redraw();
    });
}

bool SlotLobbyListRenderer::setListItem(const Ref<ILobbyItemModel>& item) {
    auto next = item.as<SlotLobbyItemModel>();
    // Size, marks, metadata and lock decide what init() draws only once, so a difference in one of
    // them calls for a new tile. So does an item that isn't a machine.
    if (!next || next->size != _item->size || next->marks != _slotItem->marks ||
        next->slot->metaDataObject != _metaData || isShownLocked(*next) != _isLocked)
        return false;
    // Must be set before the base class is called, because that ends in this class's redraw(),
    // which reads _slotItem.
    _slotItem = next;
    return LobbyListRenderer::setListItem(item);
}

void SlotLobbyListRenderer::redraw() {
    constexpr double DARKER = 1. / 3;
    LobbyListRenderer::redraw();
    if (_lock) return;
    const SlotLobbyItemModel& item = *_slotItem;
    // Coming and ready exclude each other. A queued machine without progress, or one whose
    // download failed, isn't coming and gets no bar on that account.
    const bool isComing = item.isQueuedToLoad && !item.loadError && item.loadProgress > 0,
               isReady = !isComing && slotModel()->isReadyAndNotYetPlayed;
    shade(0, isComing && item.loadProgress < 99 ? DARKER : 0);
    // A bar that isn't marked ready belongs to a download. This has to be worked out before
    // _isReady takes its new value in the same statement.
    const bool wasComing = _bar && !_isReady, wasReady = std::exchange(_isReady, isReady);
    // The comparison is true only when ready turns into not ready. That bar shows the completed
    // look, so a new download gets a fresh one below.
    if (_bar && (wasReady > isReady || !(isComing || isReady))) std::exchange(_bar, nullptr)->close();
    if (!_bar && (isComing || isReady)) addBar();
    if (isReady && !wasReady) _bar->showReadyToPlayBar();
    // The tick appears only if this tile showed the download before. A tile built for a finished
    // machine gets the ready bar alone.
    if (isReady && wasComing) _bar->addTickBox();
    if (isComing) item.isProcessing ? _bar->showProcessingBar() : _bar->setRatio(item.loadProgress / 100.);
}

void SlotLobbyListRenderer::addBar() {
    constexpr int MARGIN = 15;
    // Added before it is placed, since its height comes from the inner bar that its init()
    // creates. A frame 230 wide gives a bar of 200.
    _bar = add(make<SlotIconProgressBar>(_assets, int(_frame.width) - 2 * MARGIN));
    _bar->setPosition({MARGIN, _frame.height - _bar->height() - progressBarOffsetY});
}

}  // namespace kelo
