#pragma once
#include "runtime/core/Core.hpp"
#include "shell/overlay/OverlayBackgrounds.hpp"
#include "shell/screen/ViewUtils.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

// What all pop-ups share: a panel with a heading on its upper edge, a button to close it and one to act, a movement and
// a sound when they come and go. A view's own parts follow in its init(), after those of its base.

namespace kelo {

class BaseSlotsOverlayView : public BaseComponent, public Skinned {
public:
    using BaseComponent::BaseComponent;
    void init() override;
    virtual void placeWithin(const rt::Rect& stage);  // by default in its middle
    virtual void show();
    virtual rt::Tween* hide();                          // none: it stays
    virtual rt::Point globalAnimationPosition() const;  // where rewards fly from: the action button
    void removeCloseButton();
    void showHeading(bool isShown);

    static inline rt::Size stageDimensions{1024, 768};  // of the layer that the overlays lie on

    rt::Ref<CompatibleButton> closeButton, actionButton;  // none: the overlay has no such button
    rt::Signal<> sigClosed, sigAction;
    rt::Signal<> sigTabChosen;  // of one with tabs, which knock

    rt::Rect closeButtonConfig;   // in from the upper right corner: points, and sizes of the button
    rt::Rect titleBorderConfig;   // of the heading, from the middle; a long title makes it wider
    int buttonBottomPadding = 0;  // from the bottom of the panel
    ButtonStyle actionButtonStyle;
    FontStyle headerStyle;

protected:
    virtual void buildBasicElements();
    virtual rt::Ref<rt::Container> createBackground();
    virtual rt::Ref<CompatibleButton> createCloseButton();
    virtual rt::Ref<CompatibleButton> createActionButton();
    virtual void disableButtons();
    virtual const OverlayTransitions& transitions() const { return DefaultGpuOverlayTransitions; }

    void addHeading(std::string_view title);
    void addFeast(rt::Point light);  // on a panel where something is celebrated, in that place
    rt::Rect panel() const { return {0, 0, _background->width(), _background->height()}; }
    rt::Rect buttonRow(double height) const;  // where buttons of that height stand

    rt::Ref<rt::Container> _background;
    rt::Ref<TiledComponent> _titleBorder;  // the ribbon of the heading
    rt::Ref<rt::Text> _titleField;

private:
    void listen(const rt::Ref<CompatibleButton>& button, rt::Signal<>& signal);
};

class BaseSlotsOverlayMediator : public rt::Mediator {
public:
    using Answer = std::optional<rt::Notification>;  // sent before the overlay goes
    BaseSlotsOverlayMediator(std::string name, rt::Ref<BaseSlotsOverlayView> view, Answer action = {},
                             Answer close = {})
        : Mediator(std::move(name)),
          view(std::move(view)),
          actionClickNotification(std::move(action)),
          closeClickNotification(std::move(close)) {}
    static std::string uniqueMediatorName();  // for overlays that may wait more than once
    void onRegister() override;
    void onRemove() override { view->close(); }
    bool isDismissing() const { return _isDismissing; }  // it has been answered and moves away

    const rt::Ref<BaseSlotsOverlayView> view;
    Answer actionClickNotification, closeClickNotification;
    bool outlivesPlayer = false;  // a logout leaves it open: it tells why, or belongs to the login

protected:
    virtual void onSigClose();
    virtual void onSigAction();
    virtual void dismissOverlay(bool animate);
    // In the constructor, of one that players look around in: an error comes to light at once.
    void makeWayForErrors();

private:
    void leave() { dismissOverlay(true); }
    void dismissed();

    bool _isDismissing = false;
};

}  // namespace kelo
