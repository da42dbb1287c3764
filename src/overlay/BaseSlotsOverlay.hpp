#pragma once
#include "app/ViewUtils.hpp"
#include "runtime/core/Core.hpp"

// What all pop-ups share: they come and go with a movement and a sound, and the player closes them or acts on them.

namespace kelo {

class BaseSlotsOverlayView : public rt::Container {
public:
    virtual void show();
    virtual rt::Tween* hide();  // none: it stays

    rt::Signal<> sigClosed, sigAction;
    bool fatal = false;  // never hides

protected:
    virtual const OverlayTransitions& transitions() const { return DefaultGpuOverlayTransitions; }
};

class BaseSlotsOverlayMediator : public rt::Mediator {
public:
    BaseSlotsOverlayMediator(std::string name, rt::Ref<BaseSlotsOverlayView> view)
        : Mediator(std::move(name)), view(std::move(view)) {}
    static std::string uniqueMediatorName();  // for overlays that may wait more than once
    void onRegister() override;
    void onRemove() override { view->close(); }

    const rt::Ref<BaseSlotsOverlayView> view;
    std::optional<rt::Notification> actionClickNotification, closeClickNotification;  // sent before it goes

protected:
    virtual void onSigClose();
    virtual void onSigAction();
    virtual void dismissOverlay(bool animate);

private:
    void closed();

    bool _isDismissing = false;
};

}  // namespace kelo
