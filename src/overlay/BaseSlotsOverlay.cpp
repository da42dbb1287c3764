#include "overlay/BaseSlotsOverlay.hpp"

#include "app/notifications/PlayerNotes.hpp"
#include "overlay/OverlayProxy.hpp"

namespace kelo {

using namespace rt;

// ---- The view

void BaseSlotsOverlayView::show() {
    transitions().show(*this);
}

Tween* BaseSlotsOverlayView::hide() {
    return fatal ? nullptr : &transitions().hide(*this);
}

// ---- The mediator

std::string BaseSlotsOverlayMediator::uniqueMediatorName() {
    return "SO_" + std::to_string(std::int64_t(loop().runMs()));
}

void BaseSlotsOverlayMediator::onRegister() {
    view->show();
    view->sigClosed.add(this, &BaseSlotsOverlayMediator::onSigClose);
    view->sigAction.add(this, &BaseSlotsOverlayMediator::onSigAction);
    send(notifications::NotesSound::PLAY_SFX_SOUND, "SFX_popup_appear");
}

void BaseSlotsOverlayMediator::onSigClose() {
    if (closeClickNotification) send(*closeClickNotification);
    dismissOverlay(true);
}

void BaseSlotsOverlayMediator::onSigAction() {
    if (actionClickNotification) send(*actionClickNotification);
    dismissOverlay(true);
}

void BaseSlotsOverlayMediator::dismissOverlay(bool animate) {
    if (_isDismissing) return;
    send(notifications::NotesSound::PLAY_SFX_SOUND, "SFX_popup_disappear");
    if (!animate) return closed();
    _isDismissing = true;
    if (Tween* hiding = view->hide()) hiding->sigDone.add(this, &BaseSlotsOverlayMediator::closed);
}

void BaseSlotsOverlayMediator::closed() {
    send(NotesOverlay::OVERLAY_CLOSED);
}

}  // namespace kelo
