#pragma once
#include "shell/overlay/BaseSlotsOverlay.hpp"

// Pop-ups that say something and take an answer. Those that do no more are rows of a table: see OverlayCommands.hpp.

namespace kelo {

struct Message {
    std::string title, text;
    std::string action = {}, close = {};  // labels; by default OK, and a cross in the corner
    std::string icon = {};                // its texture, above the text
    rt::Ref<rt::Node> picture = {};       // beside the text
    std::string fact = {};  // what it comes down to, in gold above the text, which is centred then
};

class SimpleMessageOverlay : public BaseSlotsOverlayView {
public:
    SimpleMessageOverlay(const CompatibleAssetsManager& assets, Message message)
        : BaseSlotsOverlayView(assets), _message(std::move(message)) {}
    void init() override;
    void show() override;

    int messageOffsetY = 0;                            // the gaps between its parts
    int iconOffsetY = 0;                               // from the upper edge
    ButtonStyle closeButtonStyle, forwardButtonStyle;  // of a question's two answers
    FontStyle bodyStyle, factStyle;

protected:
    static void balance(rt::Text& text);  // makes its lines about equally long
    rt::Ref<CompatibleButton> createCloseButton() override;
    rt::Ref<CompatibleButton> createActionButton() override;
    void setMessage(std::string_view message);

    rt::Ref<rt::Text> _messageField;

private:
    void placeMessage();

    const Message _message;
    rt::Ref<rt::Image> _icon;
    rt::Rect _textArea;
};

// Stays, whatever the player taps: each tap leads to the app's store page.
class ApplicationOutOfDateOverlay final : public SimpleMessageOverlay {
public:
    using SimpleMessageOverlay::SimpleMessageOverlay;

private:
    void disableButtons() override {}
};

class ApplicationOutOfDateOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    using BaseSlotsOverlayMediator::BaseSlotsOverlayMediator;
    void onRegister() override;

private:
    void onTouch(rt::TouchEvent& event);
    void onSigAction() override {}  // a touch like any other
    void dismissOverlay(bool) override {}

    bool _isPressed = false;  // since it is shown: the touch that asked for it doesn't count
};

}  // namespace kelo
