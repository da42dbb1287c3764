#pragma once
#include "common/contracts/Device.hpp"
#include "runtime/core/Core.hpp"
#include "shell/overlay/OverlayBackgrounds.hpp"
#include "shell/screen/ViewUtils.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

// What all pop-ups share: a panel with a heading on its upper edge, a close button and an action button, and an
// animation and a sound for opening and closing. A derived view adds its own parts in init(), after those of its base.

namespace kelo {

class BaseSlotsOverlayView : public BaseComponent, public Skinned {
public:
    using BaseComponent::BaseComponent;
    void init() override;
    virtual void placeWithin(const rt::Rect& stage);  // by default in the middle
    virtual void show();
    virtual rt::Tween* hide();  // the closing animation; null: the view stays on the screen
    virtual rt::Point globalAnimationPosition() const;  // where rewards start to fly: at the action button
    void removeCloseButton();
    void showHeading(bool isShown);

    static inline rt::Size stageDimensions{1024, 768};  // size of the layer that holds the overlays
    // The width for which the skin's positions are made. Wide screens have more on both sides.
    static double skinWidth() { return phoneOrTablet(1136, 1024); }

    rt::Ref<CompatibleButton> closeButton, actionButton;  // null: the overlay has no such button
    rt::Signal<> sigClosed, sigAction;
    rt::Signal<> sigTabChosen;  // for overlays with tabs: the mediator plays a sound

    // Place of the close button, from the panel's upper right corner: x and y in points, width and height as multiples
    // of the button's size.
    rt::Rect closeButtonConfig;
    // Of the heading: x from the panel's middle, y, the least width (a long title needs more), and the height.
    rt::Rect titleBorderConfig;
    int buttonBottomPadding = 0;  // between the action button and the bottom of the panel
    ButtonStyle actionButtonStyle;
    FontStyle headerStyle;

protected:
    virtual void buildBasicElements();
    virtual rt::Ref<rt::Container> createBackground();
    virtual rt::Ref<CompatibleButton> createCloseButton();
    virtual rt::Ref<CompatibleButton> createActionButton();
    virtual void disableButtons();
    void fillScreen();  // the skin's positions then apply to the middle of the screen, whatever its width
    virtual const OverlayTransitions& transitions() const { return DefaultGpuOverlayTransitions; }

    void addHeading(std::string_view title);
    void addFeast(rt::Point light);  // lays festive rays on the panel, which shine from this point
    void addRays(rt::Point light);   // fewer and paler ones, around something that isn't won yet
    rt::Rect panel() const { return {0, 0, _background->width(), _background->height()}; }
    rt::Rect ground() const;                  // the panel without its rim
    rt::Rect buttonRow(double height) const;  // the strip of the panel where buttons of this height stand

    rt::Ref<rt::Container> _background;
    rt::Ref<TiledComponent> _titleBorder;  // the ribbon of the heading
    rt::Ref<rt::Text> _titleField;

private:
    void listen(const rt::Ref<CompatibleButton>& button, rt::Signal<>& signal);
};

class BaseSlotsOverlayMediator : public rt::Mediator {
public:
    using Answer = std::optional<rt::Notification>;  // sent after a tap, before the overlay closes
    BaseSlotsOverlayMediator(std::string name, rt::Ref<BaseSlotsOverlayView> view, Answer action = {},
                             Answer close = {})
        : Mediator(std::move(name)),
          view(std::move(view)),
          actionClickNotification(std::move(action)),
          closeClickNotification(std::move(close)) {}
    static std::string uniqueMediatorName();  // for overlays that may be queued several times
    void onRegister() override;
    void onRemove() override { view->close(); }
    bool isDismissing() const { return _isDismissing; }  // the closing animation runs

    const rt::Ref<BaseSlotsOverlayView> view;
    Answer actionClickNotification, closeClickNotification;
    // A logout doesn't close such an overlay, because it tells the reason or belongs to the login.
    bool outlivesPlayer = false;

protected:
    virtual void onSigClose();
    virtual void onSigAction();
    virtual void dismissOverlay(bool animate);
    // Lets an error message close this overlay, since the message would otherwise wait behind it. Called in the
    // constructor of overlays that players may keep open for long.
    void makeWayForErrors();

private:
    void leave() { dismissOverlay(true); }
    void dismissed();

    bool _isDismissing = false;
};

}  // namespace kelo
