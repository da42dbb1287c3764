/*
 * Builds the parts of a tile from skin values and pictures. Each skinnable part keeps its
 * constructor's arguments until init(), where applyComponentSkin() must come first because widths,
 * fonts and offsets are read from the skinned fields right after it. The tile then drives the
 * progress bar from outside, from queued through downloading and processing to ready, while the
 * lock plays its farewell once and closes itself.
 */
#include "features/lobby/screen/TileParts.hpp"

#include "model/locale/Locale.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The placeholder

SlotIconLoader::SlotIconLoader(const CompatibleAssetsManager& assets, Size size) : BaseComponent(assets) {
    // Only the left and middle pieces of two rows are named. The flip flags mirror them for the
    // right side and the bottom.
    const TiledSkin skin{
        .ids = {TextureId::SLOT_ICONS_LOADING_TILE_L1, TextureId::SLOT_ICONS_LOADING_TILE_M1, "",
                TextureId::SLOT_ICONS_LOADING_TILE_L2, TextureId::SLOT_ICONS_LOADING_TILE_M2},
        .flipLeftToRight = true,
        .flipTopToBottom = true};
    add(getPanel(skin, size));
    centre(*add(getImage(TextureId::SLOT_ICONS_LOADING_LOGO)), {0, 0, size.width, size.height});
}

// ---- The ribbon

SKINNABLE(LobbyItemTopFlagPanel, Skinned,
          "com.kelo.mobile.slots.nox.view.screen.lobby.list::LobbyItemTopFlagPanel", squareWidth, towerWidth,
          quadWidth, squareFont, towerFont, quadFont);

void LobbyItemTopFlagPanel::init() {
    // The text keeps clear of both ends. On a ribbon 300 wide and 62 high, left is 18 + 8 = 26, so
    // the text gets 300 - 52 = 248 by 50.
    constexpr double MARGIN = 8, END = 18. / 62, FACE = 50. / 62;  // of the pictures' height
    struct Look {
        const char* kind;
        int width;
        const FontStyle& font;
    };
    applyComponentSkin(*this);
    // The rows must stay in the order of LobbySkinStyleSize, whose value is the index. The widths
    // are copied here, so the skin has to be applied before.
    const Look looks[] = {
        {"", squareWidth, squareFont}, {"Tower", towerWidth, towerFont}, {"Quad", quadWidth, quadFont}};
    const auto& [kind, width, font] = looks[std::size_t(_size)];
    const std::string id = std::string("sloticons/ribbon") + kind + std::string(valueOf(_colour));
    // The height is passed as 0 and read back from the finished panel, since the text is measured
    // against it.
    auto ribbon =
        add(getPanel({.ids = {id + "Left", id + "Middle"}, .flipLeftToRight = true}, {double(width), 0}));

    // A copy, because the colour belongs to this ribbon alone and the skin's font must stay as it
    // is.
    FontStyle style = font;
    style.colour = getTextColourValue(_colour);
    if (_colour == LobbySkinStyleColour::GOLD) style.outline = {};
    const double left = END * ribbon->height() + MARGIN;
    auto text = add(make<Text>(Size{width - 2 * left, FACE * ribbon->height()}, style, _text));
    text->setX(left);
    text->setAutoScale(true);
}

// ---- The download

SKINNABLE(SlotIconProgressBar, Skinned,
          "com.kelo.mobile.slots.nox.view.screen.lobby.list::SlotIconProgressBar", font);

void SlotIconProgressBar::init() {
    constexpr double MARGIN = 20;
    applyComponentSkin(*this);
    std::vector<Texture> textures;
    // Background, fill and completed look follow each other, each as left and middle piece. The
    // bar tells them apart by this order alone.
    for (const char* id :
         {TextureId::SLOT_ICON_LOADING_BG_LEFT_01, TextureId::SLOT_ICON_LOADING_BG_MIDDLE_01,
          TextureId::SLOT_ICON_LOADING_FILL_LEFT_01, TextureId::SLOT_ICON_LOADING_FILL_MIDDLE_01,
          TextureId::SLOT_ICON_LOADING_COMPLETE_LEFT_01, TextureId::SLOT_ICON_LOADING_COMPLETE_MIDDLE_01})
        textures.push_back(_assets.getTexture(id));
    _bar = add(make<BaseProgressBar>(_width, textures));
    _text = add(make<Text>(Size{_width - 2 * MARGIN, _bar->height()}, font));
    _text->setX(MARGIN);
    show("slotProgressBarQueued");
}

void SlotIconProgressBar::show(const char* text) {
    _text->setText(gettext(text));
}

// One percent stands for a download that waits for its turn.
void SlotIconProgressBar::setRatio(double ratio) {
    // A progress of 1 gives exactly 0.01, so the bar stays empty and the queued text remains. A
    // ratio of 0.4 fills the bar to 40% and starts the alternating text. A nonzero _turns means
    // that the timer runs already, so repeated calls don't start a second one.
    constexpr double QUEUED = 0.01, DONE = 0.99;
    _bar->setRatio(ratio > QUEUED ? ratio : 0);
    if (_turns || ratio <= QUEUED || ratio >= DONE) return;
    // The flag starts as false and is flipped before use, so the first turn shows the downloading
    // text and the second the hint to cancel. Until the first turn the text stays as it was.
    _turns = loop().every(this, 2_s, [this] {
        _isDownloadingShown = !_isDownloadingShown;
        show(_isDownloadingShown ? "slotProgressBarDownloading" : "slotProgressBarTapToCancel");
    });
}

// The timer has to stop first, or its next turn would replace the text. As _turns is 0 afterwards,
// a later setRatio() can start the alternation again.
void SlotIconProgressBar::showProcessingBar() {
    stopTurns();
    _bar->setRatio(0.99);
    show("slotProgressBarProcessing");
}

void SlotIconProgressBar::showReadyToPlayBar() {
    stopTurns();
    _bar->downloadComplete();
    show("slotProgressBarReadyToPlay");
}

void SlotIconProgressBar::addTickBox() {
    constexpr double GAP = 10, FIRST_SIGHT = 10;
    auto window = add(make<Container>());
    auto tick = window->add(getImage(TextureId::SLOT_ICON_LOADING_COMPLETE_TICK));
    tick->setScale(1.5);
    // Measured after scaling, so that the clip and the position above the bar fit the enlarged
    // tick.
    const Size size{tick->width(), tick->height()};
    window->setY(-size.height - GAP);
    centreX(*window, {0, 0, double(_width), 0});
    // The clip grows from 10 to the full width, which uncovers the tick from left to right.
    tween(*window, 0.6_s)
        .value("width", FIRST_SIGHT, size.width, window.get(), [=, &window = *window](double width) {
            window.setClip(Rect{0, 0, width, size.height});
        });
    // The tick stays until 2.6 s, has faded by 3.6 s and then removes itself with its window.
    fade(*window, 0, 1_s).delay(2.6_s).sigDone.add(window.get(), &Container::close);

    // The sparkle turns about its middle while it runs along the bar's lower edge, and closes
    // itself at the right end after one second.
    auto sparkle = add(getImage("bonus/sparkle"));
    sparkle->setPivot({sparkle->width() / 2, sparkle->height() / 2});
    sparkle->setY(_bar->height() - 5);
    tween(*sparkle, 1_s).to(Prop::x, _width).to(Prop::rotation, 5).sigDone.add(sparkle.get(), &Image::close);
}

// ---- The lock

SKINNABLE(LockedHeader, Skinned, "com.kelo.mobile.slots.nox.view.screen.lobby.list::LockedHeader", labelFont,
          quadFont, padlockY);

void LockedHeader::init() {
    applyComponentSkin(*this);
    // The row is chosen by _isQuad and the column by _isPurchasable, with false as 0 and true as
    // 1.
    const char* const plates[][2] = {
        {TextureId::LOBBY_HEADER_LEVEL_LOCKED, TextureId::LOBBY_HEADER_PAY_TO_UNLOCK},
        {TextureId::LOBBY_HEADER_LEVEL_LOCKED_QUAD, TextureId::LOBBY_HEADER_PAY_TO_UNLOCK_QUAD}};
    _plate = add(getImage(plates[_isQuad][_isPurchasable]));
    _label = add(make<Text>(Size{_plate->width(), _plate->height()}, _isQuad ? quadFont : labelFont,
                            gettext("levelUpLevelNumber", {{"level", int(_requiredLevel)}})));
    _padlock = add(getImage(TextureId::LOBBY_HEADER_CLOSED_PADLOCK));
    _padlock->setY(padlockY);
    centreX(*_padlock, _plate->bounds());
}

// The label is gone by 0.25 s, the padlock hops from 0.3 to 0.4 s and falls from 0.45 to 0.85 s,
// and the plate fades from 0.65 to 1 s. The plate ends last, so its end closes the whole header.
void LockedHeader::unlockGame() {
    constexpr double HOP = 10, FALL = 130;
    fade(*_label, 0, 0.25_s);
    // Kept from before the hop, so that the fall is measured from the resting place: from 20 the
    // padlock rises to 10 and drops to 150.
    const double y = _padlock->y();
    tween(*_padlock, 0.1_s).to(Prop::y, y - HOP).delay(0.3_s).sigDone.add(this, [this, y] {
        tween(*_padlock, 0.4_s).to(Prop::y, y + FALL).delay(0.05_s).ease(ease::quadIn);
        fade(*_padlock, 0, 0.2_s).delay(0.25_s).ease(ease::quadIn);
    });
    fade(*_plate, 0, 0.35_s).delay(0.65_s).sigDone.add(this, &LockedHeader::close);
}

}  // namespace kelo
