#pragma once
#include "shell/overlay/BaseSlotsOverlay.hpp"

// Pop-ups that show a message and take an answer. Most of them need no class of their own: they are rows of a table,
// see MessageRow in OverlayCommands.hpp.

namespace kelo {

struct Message {
    std::string title, text;
    std::string action = {}, close = {};  // labels of the buttons; by default "OK", and a cross in the corner
    std::string icon = {};                // id of a texture that is shown above the text
    rt::Ref<rt::Node> picture = {};       // shown to the left of the text
    std::string fact = {};                // the main point, in gold letters above the text
};

class SimpleMessageOverlay : public BaseSlotsOverlayView {
public:
    SimpleMessageOverlay(const CompatibleAssetsManager& assets, Message message)
        : BaseSlotsOverlayView(assets), _message(std::move(message)) {}
    void init() override;
    void show() override;

    int messageOffsetY = 0;                            // the gap above and below the text
    int iconOffsetY = 0;                               // from the upper edge of the panel
    ButtonStyle closeButtonStyle, forwardButtonStyle;  // for a question with two labelled buttons
    FontStyle bodyStyle, factStyle;

protected:
    static void balance(rt::Text& text);  // makes the lines about equally long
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

// Tells the player to update the app. It can't be closed: each tap opens the app's store page.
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
    void onTap();
    void onSigAction() override {}  // onTap() notices taps on the button, too
    void dismissOverlay(bool) override {}

    rt::Ref<rt::PointerTracker> _taps;  // anywhere on the screen
};

}  // namespace kelo
