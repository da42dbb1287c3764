#pragma once
#include "runtime/display/Text.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

// Pop-ups with a title, a message and one button. What sets them apart stands in the skin.

namespace kelo {

class SimpleMessageOverlay : public BaseSlotsOverlayView {
public:
    SimpleMessageOverlay(const CompatibleAssetsManager& assets, std::string title, std::string message,
                         std::string actionLabel = "OK")
        : BaseSlotsOverlayView(assets),
          _title(std::move(title)),
          _message(std::move(message)),
          _actionLabel(std::move(actionLabel)) {}
    void init() override;

    int messageOffsetY = 0;       // from what is above it, and from the button
    int buttonBottomPadding = 0;  // from the bottom of the panel
    FontStyle headerStyle, bodyStyle;

protected:
    rt::Ref<CompatibleButton> createActionButton() override;
    virtual const char* icon() const { return nullptr; }
    void setMessage(std::string_view message);

    rt::Ref<TiledComponent> _titleBorder;  // the band behind the title
    rt::Ref<rt::Text> _titleField, _messageField;

private:
    void addTitle();
    rt::Ref<rt::Text> addText(std::string_view text, const FontStyle& style, const rt::Rect& box);

    const std::string _title, _message, _actionLabel;
};

class EmphasisedSimpleMessageOverlay : public SimpleMessageOverlay {
public:
    using SimpleMessageOverlay::SimpleMessageOverlay;
};

class DisabledConfirmationOverlay final : public SimpleMessageOverlay {
public:
    using SimpleMessageOverlay::SimpleMessageOverlay;

private:
    rt::Ref<rt::Container> createBackground() override;  // smaller on a tablet
};

class InformativeMessageOverlay : public SimpleMessageOverlay {
public:
    using SimpleMessageOverlay::SimpleMessageOverlay;

protected:
    const char* icon() const override;
    rt::Ref<rt::Container> createBackground() override;
};

// Stays, whatever the player taps: each tap leads to the app's store page.
class ApplicationOutOfDateOverlay final : public InformativeMessageOverlay {
public:
    using InformativeMessageOverlay::InformativeMessageOverlay;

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

class ErrorMessageOverlay final : public InformativeMessageOverlay {
public:
    using InformativeMessageOverlay::InformativeMessageOverlay;

private:
    const char* icon() const override;
};

}  // namespace kelo
