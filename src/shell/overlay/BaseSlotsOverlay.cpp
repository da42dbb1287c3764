#include "shell/overlay/BaseSlotsOverlay.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "model/locale/Locale.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(BaseSlotsOverlayView, Skinned, "com.kelo.mobile.slots.nox.view.overlay.base::BaseSlotsOverlayView",
          closeButtonConfig, titleBorderConfig, buttonBottomPadding, actionButtonStyle, headerStyle);

void BaseSlotsOverlayView::init() {
    applyComponentSkin(*this);
    buildBasicElements();
}

void BaseSlotsOverlayView::buildBasicElements() {
    _background = add(createBackground());
    listen(closeButton = createCloseButton(), sigClosed);
    listen(actionButton = createActionButton(), sigAction);
    setPivot({std::floor(_background->width() / 2), std::floor(_background->height() / 2)});
}

void BaseSlotsOverlayView::fillScreen() {
    const auto [width, height] = stageDimensions;
    _background->setX(skinWidth() / 2 - std::floor(width / 2));
    setPivot({skinWidth() / 2, std::floor(height / 2)});
}

Ref<Container> BaseSlotsOverlayView::createBackground() {
    return DefaultOverlayBackgroundFactory.create(_assets);
}

Ref<CompatibleButton> BaseSlotsOverlayView::createCloseButton() {
    auto button = getButton({.up = TextureId::BTN_CLOSE_GOLD, .down = TextureId::BTN_CLOSE_GOLD_OVER});
    button->name = "close";
    const auto& [x, y, widths, heights] = closeButtonConfig;
    button->setPosition({panel().width - std::floor(button->width() * widths) - x,
                         std::floor(button->height() * heights) + y});
    return button;
}

Ref<CompatibleButton> BaseSlotsOverlayView::createActionButton() {
    auto button = getScalableButton(actionButtonStyle, gettext("_ok"));
    centre(*button, buttonRow(button->height()));
    return button;
}

Rect BaseSlotsOverlayView::buttonRow(double height) const {
    return {0, panel().height - buttonBottomPadding - height, panel().width, height};
}

void BaseSlotsOverlayView::addHeading(std::string_view title) {
    // Of the ribbon behind the title: the width of both ends together, the margins beside the title, the height of the
    // front, and the width that stays free in the panel's corners, where the close button is.
    constexpr double TAILS = 116, MARGINS = 120, FACE = 81, CORNERS = 150;
    const TiledSkin ribbon{.ids = {TextureId::POPUP_GFX_MAIN_HEADING_LEFT,
                                   TextureId::POPUP_GFX_MAIN_HEADING_MIDDLE,
                                   TextureId::POPUP_GFX_MAIN_HEADING_RIGHT}};
    const auto& [x, y, width, height] = titleBorderConfig;
    const double widest = panel().width - CORNERS - TAILS;
    _titleField = make<Text>(Size{widest - MARGINS / 2, FACE}, headerStyle, title);
    _titleField->setAutoScale(true);
    _titleField->setTouchable(false);
    const double face = std::min(_titleField->textBounds().width + MARGINS, widest);
    _titleBorder = add(getPanel(ribbon, {std::max(face + TAILS, width), height}));
    _titleBorder->setTouchable(false);
    add(*_titleField);
    for (Node* part : std::initializer_list<Node*>{_titleBorder.get(), _titleField.get()}) {
        part->setY(y);
        centreX(*part, {x, 0, panel().width, 0});
    }
}

void BaseSlotsOverlayView::showHeading(bool isShown) {
    if (!_titleBorder) return;
    for (Node* part : std::initializer_list<Node*>{_titleBorder.get(), _titleField.get()})
        fade(*part, isShown ? 1 : 0, 0.2_s);
}

Rect BaseSlotsOverlayView::ground() const {
    constexpr double RIM = 13;
    return {RIM, RIM, panel().width - 2 * RIM, panel().height - 2 * RIM};
}

void BaseSlotsOverlayView::addFeast(Point light) {
    _background->add(createFeast(_assets, ground(), light));
}

void BaseSlotsOverlayView::addRays(Point light) {
    auto window = _background->add(make<Container>());
    window->setClip(ground());
    window->add(createRays(_assets))->setPosition(light);
}

// The first tap disables both buttons, so that an overlay is answered only once.
void BaseSlotsOverlayView::listen(const Ref<CompatibleButton>& button, Signal<>& signal) {
    if (!button) return;
    add(*button);
    button->sigClick.add(this, [this, &signal, button = button.get()] {
        if (!button->touchable()) return;  // two fingers have tapped both buttons
        signal.dispatch();
        disableButtons();
    });
}

void BaseSlotsOverlayView::disableButtons() {
    for (const Ref<CompatibleButton>& button : {closeButton, actionButton})
        if (button) button->setTouchable(false);
}

// Centres the panel together with its heading, which stands out above it.
void BaseSlotsOverlayView::placeWithin(const Rect& stage) {
    const double above = _titleBorder ? std::max(-_titleBorder->y(), 0.) : 0;
    setPosition({std::floor(stage.x + stage.width / 2), std::floor(stage.y + (stage.height + above) / 2)});
}

Point BaseSlotsOverlayView::globalAnimationPosition() const {
    const Node& from = actionButton ? static_cast<const Node&>(*actionButton) : *this;
    Rect area = from.localBounds();
    return from.toStage({area.x + area.width / 2, area.y + area.height / 2});
}

void BaseSlotsOverlayView::removeCloseButton() {
    if (closeButton) std::exchange(closeButton, nullptr)->close();
}

void BaseSlotsOverlayView::show() {
    transitions().show(*this);
}

Tween* BaseSlotsOverlayView::hide() {
    return &transitions().hide(*this);
}

// ---- The mediator

std::string BaseSlotsOverlayMediator::uniqueMediatorName() {
    return "SO_" + std::to_string(std::int64_t(loop().runMs() / 1_ms));
}

void BaseSlotsOverlayMediator::onRegister() {
    view->show();
    view->sigClosed.add(this, &BaseSlotsOverlayMediator::onSigClose);
    view->sigAction.add(this, &BaseSlotsOverlayMediator::onSigAction);
    view->sigTabChosen.add(this,
                           [this] { send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT); });
    send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::OPEN_POPUP);
}

void BaseSlotsOverlayMediator::makeWayForErrors() {
    on(NotesShowSlotsOverlay::SHOW_FATAL_ERROR_OVERLAY, &BaseSlotsOverlayMediator::leave);
    on(NotesShowSlotsOverlay::SHOW_NON_FATAL_ERROR_OVERLAY, &BaseSlotsOverlayMediator::leave);
    on(NotesShowSlotsOverlay::SHOW_GAME_SPEC_OUT_OF_DATE_OVERLAY, &BaseSlotsOverlayMediator::leave);
}

void BaseSlotsOverlayMediator::onSigClose() {
    if (closeClickNotification) send(*closeClickNotification);
    dismissOverlay(true);
}

void BaseSlotsOverlayMediator::onSigAction() {
    if (actionClickNotification) send(*actionClickNotification);
    dismissOverlay(true);
}

void BaseSlotsOverlayMediator::dismissOverlay(bool animate) {
    if (_isDismissing || closed()) return;  // the notification of the button may have removed it
    send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::CLOSE_POPUP);
    if (!animate) return dismissed();
    _isDismissing = true;
    if (Tween* hiding = view->hide()) hiding->sigDone.add(this, &BaseSlotsOverlayMediator::dismissed);
}

void BaseSlotsOverlayMediator::dismissed() {
    send(NotesOverlay::OVERLAY_CLOSED);
}

}  // namespace kelo
