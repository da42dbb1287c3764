#include "shell/overlay/MessageOverlays.hpp"

#include "runtime/display/Stage.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

SKINNABLE(SimpleMessageOverlay, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.overlay.message::SimpleMessageOverlay", messageOffsetY, iconOffsetY,
          closeButtonStyle, forwardButtonStyle, bodyStyle, factStyle);

// Narrows a text that fits until it would need another line, so that its lines are of about the same length.
void SimpleMessageOverlay::balance(Text& text) {
    constexpr double NARROWEST = 300, STEP = 40;
    const double height = text.textBounds().height;
    if (height > text.height()) return;
    while (text.width() > NARROWEST && text.textBounds().height == height) text.setWidth(text.width() - STEP);
    if (text.textBounds().height > height) text.setWidth(text.width() + STEP);
}

void SimpleMessageOverlay::init() {
    constexpr double BETWEEN_BUTTONS = 36;
    BaseSlotsOverlayView::init();
    addHeading(_message.title);
    if (!_message.close.empty() && actionButton)
        row({closeButton.get(), actionButton.get()}, buttonRow(actionButton->height()), BETWEEN_BUTTONS);
    placeMessage();
}

void SimpleMessageOverlay::placeMessage() {
    constexpr double MARGIN = 60, SMALL = 0.6;
    constexpr std::size_t LONG = 120;  // bytes; a longer text gets a smaller icon
    double top = _titleBorder->bounds().bottom();
    if (!_message.icon.empty()) {
        _icon = add(getImage(_message.icon));
        _icon->setPivot({_icon->width() / 2, _icon->height() / 2});
        if (_message.text.size() > LONG) _icon->setScale(SMALL);
        _icon->setPosition({panel().width / 2, iconOffsetY + _icon->height() / 2});
        _icon->setTouchable(false);
        top = _icon->bounds().bottom();
    }
    const double bottom = actionButton ? actionButton->y() : panel().height - buttonBottomPadding;
    _textArea = {MARGIN, top + messageOffsetY, panel().width - 2 * MARGIN, bottom - top - 2 * messageOffsetY};
    FontStyle style = bodyStyle;
    if (const Ref<Node>& picture = _message.picture) {
        add(*picture);
        picture->setPosition({_textArea.x, 0});
        centreY(*picture, _textArea);
        const double left = picture->bounds().right() + MARGIN;
        _textArea.width -= left - _textArea.x;
        _textArea.x = left;
        if (_message.fact.empty()) style.align = Align::left;
    }
    _messageField = add(make<Text>(Size{_textArea.width, _textArea.height}, style));
    _messageField->setY(_textArea.y);
    _messageField->setAutoScale(true);
    _messageField->setTouchable(false);
    setMessage(_message.text);
}

void SimpleMessageOverlay::setMessage(std::string_view message) {
    std::vector<TextRun> runs{{std::string(message), bodyStyle}};
    if (!_message.fact.empty()) runs.insert(runs.begin(), {_message.fact + "\n", factStyle});
    _messageField->setText(runs);
    _messageField->setWidth(_textArea.width);
    _messageField->setX(_textArea.x);
    if (_message.picture && _message.fact.empty()) return;
    balance(*_messageField);
    centreX(*_messageField, _textArea);
}

void SimpleMessageOverlay::show() {
    BaseSlotsOverlayView::show();
    if (_icon) tween(*_icon, 0.25_s).from(Prop::scale, 0).ease(ease::backOut).delay(0.25_s);
}

Ref<CompatibleButton> SimpleMessageOverlay::createCloseButton() {
    if (_message.close.empty()) return BaseSlotsOverlayView::createCloseButton();
    return getScalableButton(closeButtonStyle, _message.close);
}

Ref<CompatibleButton> SimpleMessageOverlay::createActionButton() {
    if (!_message.close.empty()) actionButtonStyle = forwardButtonStyle;
    auto button = BaseSlotsOverlayView::createActionButton();
    if (!_message.action.empty()) button->setText(_message.action);
    return button;
}

SKINNABLE(ApplicationOutOfDateOverlay, SimpleMessageOverlay,
          "com.kelo.mobile.slots.nox.view.overlay.message::ApplicationOutOfDateOverlay");

void ApplicationOutOfDateOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    _taps = make<PointerTracker>(stage().root());
    _taps->sigReleased.add(this, &ApplicationOutOfDateOverlayMediator::onTap);
}

void ApplicationOutOfDateOverlayMediator::onTap() {
    if (actionClickNotification) send(*actionClickNotification);
}

}  // namespace kelo
