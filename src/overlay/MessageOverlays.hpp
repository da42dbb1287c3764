#pragma once
#include "overlay/BaseSlotsOverlay.hpp"
#include "runtime/display/Text.hpp"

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

    int titleOffsetY = 0;         // from the top of the panel
    int messageOffsetY = 0;       // from the title
    int buttonBottomPadding = 0;  // from the bottom of the panel
    FontStyle headerStyle, headerOnBorderStyle, bodyStyle;

protected:
    rt::Ref<CompatibleButton> createActionButton() override;
    void showTitleBorder();  // a band behind the title

    rt::Ref<rt::Text> _titleField, _messageField;

private:
    rt::Ref<rt::Text> addText(std::string_view text, const FontStyle& style, double y, double height);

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
    void init() override;

    int iconOffsetY = 0;

protected:
    virtual const char* icon() const;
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
};

class ErrorMessageOverlay final : public InformativeMessageOverlay {
public:
    using InformativeMessageOverlay::InformativeMessageOverlay;

private:
    const char* icon() const override;
};

}  // namespace kelo
