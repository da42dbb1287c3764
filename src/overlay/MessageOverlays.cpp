/*
 * Builds message pop-ups by adding parts to what the base view has set up. Each init() runs its
 * base first, then places the title and message, or an icon, by offsets from the top of the panel.
 * Positions come from the sizes of _background and the button, so both must exist before any text
 * is added. The out-of-date mediator listens to the whole stage and sends its notification for
 * each finished touch.
 */
#include "overlay/MessageOverlays.hpp"

#include "runtime/display/Stage.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

void SimpleMessageOverlay::init() {
    constexpr double TITLE_HEIGHT = 70;
    BaseSlotsOverlayView::init();
    _titleField = addText(_title, headerStyle, titleOffsetY, TITLE_HEIGHT);
    const double top = titleOffsetY + TITLE_HEIGHT + messageOffsetY;
    // The message gets the room between title and button, less messageOffsetY on either side. With
    // titleOffsetY 40, messageOffsetY 20 and a button at 450, top is 130 and the height 300.
    _messageField = addText(_message, bodyStyle, top, actionButton->y() - messageOffsetY - top);
}

Ref<Text> SimpleMessageOverlay::addText(std::string_view text, const FontStyle& style, double y,
                                        double height) {
    constexpr double MARGINS = 80, LONGEST_LINE = 700;
    // A panel 600 wide gives lines of 520; one of 1000 would give 920 and is held to 700.
    const double width = std::min(_background->width() - MARGINS, LONGEST_LINE);
    auto field = add(make<Text>(Size{width, height}, style, text));
    field->setPosition({getHorizontalCenter(*field), y});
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

void SimpleMessageOverlay::showTitleBorder() {
    // Needs the _titleField that init() creates, so it must run after init().
    constexpr double TAILS = 10;  // of the band, below its face
    TiledSkin band{.ids = {TextureId::POPUP_GFX_MAIN_HEADING_LEFT, TextureId::POPUP_GFX_MAIN_HEADING_MIDDLE,
                           TextureId::POPUP_GFX_MAIN_HEADING_RIGHT},
                   .sizing = TiledComponentSizingType::REPEAT};
    auto border = add(getPanel(band, {titleBorderConfig.width, titleBorderConfig.height}));
    border->setPosition({getHorizontalCenter(*border) + titleBorderConfig.x, titleBorderConfig.y});
    border->setTouchable(false);
    add(*_titleField);
    _titleField->setStyle(headerOnBorderStyle);
    // Centres the title on the face instead of the whole band. A band 90 high and a title 70 high
    // give 10 - 5, so the title starts 5 below the band's top.
    _titleField->setY(border->y() + std::floor((border->height() - _titleField->height()) / 2) - TAILS / 2);
}

Ref<Container> DisabledConfirmationOverlay::createBackground() {
    return OverlayBackgroundFactory{DefaultOverlayBackgroundFactory.panel, {700, 420}}.create(
        _assets, stageDimensions);
}

// ---- With an icon

void InformativeMessageOverlay::init() {
    SimpleMessageOverlay::init();
    auto image = add(getImage(icon()));
    image->setPosition({getHorizontalCenter(*image), double(iconOffsetY)});
    image->setTouchable(false);
}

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
    const Touch* touch = event.on(stage().root(), Touch::Phase::ended);
    if (touch && !touch->cancelled && actionClickNotification) send(*actionClickNotification);
}

}  // namespace kelo
