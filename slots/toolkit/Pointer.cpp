#include "slots/toolkit/Pointer.hpp"

#include "runtime/display/Stage.hpp"

namespace slots {

void Pointer::setEnabled(bool enabled) {
    if (enabled == this->enabled()) return;
    _tracker = nullptr;
    end(std::exchange(_stage, 0));
    if (!enabled) return;

    _isPressed = false;
    _tracker = rt::make<rt::PointerTracker>(_node);
    _tracker->sigPressed.add(this, [this] { _isPressed = true; });
    _tracker->sigMoved.add(this, [this](rt::Point at) {
        if (_isPressed) sigDragged.dispatch(at);
    });
    for (auto [heard, told] : {std::pair{&_tracker->sigOver, &sigOver},
                               {&_tracker->sigPressed, &sigPressed},
                               {&_tracker->sigReleased, &sigReleased},
                               {&_tracker->sigReleasedOutside, &sigReleasedOutside}})
        heard->add(this, [told = told](rt::Point at) { told->dispatch(at); });
    _tracker->sigOut.add(this, [this] { sigOut.dispatch(); });
    _stage = rt::stage().root().sigTouch.add(this, &Pointer::hearStage);
}

void Pointer::hearStage(rt::TouchEvent& event) {
    if (event.on(rt::stage().root(), rt::Touch::Phase::ended)) sigReleasedAnywhere.dispatch();
}

}  // namespace slots
