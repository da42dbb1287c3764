#include "shell/overlay/MessageOverlays.hpp"

#include "runtime/display/Stage.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// Narrows a text that fits until it would need another line, so that its lines are of about the same length.
static void balance(Text& text) {
    constexpr double NARROWEST = 300, STEP = 40;
    const double height = text.textBounds().height;
    if (height > text.height()) return;
    while (text.width() > NARROWEST && text.textBounds().height == height) text.setWidth(text.width() - STEP);
    if (text.textBounds().height > height) text.setWidth(text.width() + STEP);
}

void SimpleMessageOverlay::init() {
    BaseSlotsOverlayView::init();
    addTitle();
    double top = _titleBorder->bounds().bottom() + messageOffsetY;
    if (const char* id = icon()) {
        auto image = add(getImage(id));
        image->setPosition({getHorizontalCenter(*image), top});
        image->setTouchable(false);
        top += image->height() + messageOffsetY;
    }
    const double bottom = actionButton ? actionButton->y() : _background->height() - buttonBottomPadding;
    _messageField = addText({}, bodyStyle, {0, top, 0, bottom - messageOffsetY - top});
    setMessage(_message);
}

void SimpleMessageOverlay::setMessage(std::string_view message) {
    constexpr double MARGINS = 80, LONGEST_LINE = 760;
    _messageField->setText(message);
    _messageField->setWidth(std::min(_background->width() - MARGINS, LONGEST_LINE));
    balance(*_messageField);
    _messageField->setX(getHorizontalCenter(*_messageField));
}

void SimpleMessageOverlay::addTitle() {
    constexpr double TAILS = 70, FACE = 0.87;  // of the band: across, and of its height
    constexpr std::uint32_t OUTLINE = 0x2E0A10;
    const TiledSkin band{
        .ids = {TextureId::POPUP_GFX_MAIN_HEADING_LEFT, TextureId::POPUP_GFX_MAIN_HEADING_MIDDLE,
                TextureId::POPUP_GFX_MAIN_HEADING_RIGHT},
        .sizing = TiledComponentSizingType::REPEAT};
    _titleBorder = add(getPanel(band, {titleBorderConfig.width, titleBorderConfig.height}));
    _titleBorder->setPosition(
        {getHorizontalCenter(*_titleBorder) + titleBorderConfig.x, titleBorderConfig.y});
    _titleBorder->setTouchable(false);
    _titleField = addText(_title, headerStyle,
                          {titleBorderConfig.x, titleBorderConfig.y, _titleBorder->width() - 2 * TAILS,
                           FACE * _titleBorder->height()});
    _titleField->setGlow(TextGlow{OUTLINE, 4});
}

Ref<Text> SimpleMessageOverlay::addText(std::string_view text, const FontStyle& style, const Rect& box) {
    auto field = add(make<Text>(Size{box.width, box.height}, style, text));
    field->setPosition({getHorizontalCenter(*field) + box.x, box.y});
    field->setAutoScale(true);
    field->setTouchable(false);
    return field;
}

Ref<CompatibleButton> SimpleMessageOverlay::createActionButton() {
    auto button = getScalableButton(actionButtonStyle, _actionLabel);
    button->setPosition(
        {getHorizontalCenter(*button), _background->height() - button->height() - buttonBottomPadding});
    return button;
}

Ref<Container> DisabledConfirmationOverlay::createBackground() {
    return OverlayBackgroundFactory{DefaultOverlayBackgroundFactory.panel, {700, 420}}.create(
        _assets, stageDimensions);
}

// ---- With an icon

Ref<Container> InformativeMessageOverlay::createBackground() {
    return YellowOverlayBackgroundFactory.create(_assets, stageDimensions);
}

const char* InformativeMessageOverlay::icon() const {
    return TextureId::POPUP_GFX_ICON_INFO;
}

const char* ErrorMessageOverlay::icon() const {
    return TextureId::POPUP_GFX_ICON_ERROR;
}

void ApplicationOutOfDateOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    stage().root().sigTouch.add(this, &ApplicationOutOfDateOverlayMediator::onTouch);
}

void ApplicationOutOfDateOverlayMediator::onTouch(TouchEvent& event) {
    const Node& root = stage().root();
    if (event.on(root, Touch::Phase::began)) _isPressed = true;
    const Touch* touch = event.on(root, Touch::Phase::ended);
    if (!touch || !std::exchange(_isPressed, false) || touch->cancelled) return;
    if (actionClickNotification) send(*actionClickNotification);
}

}  // namespace kelo
