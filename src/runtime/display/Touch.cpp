#include "runtime/display/Touch.hpp"

namespace rt {

const Touch* TouchEvent::on(const Node& node) const {
    for (const Touch& touch : touches)
        if (touch.target->isWithin(node)) return &touch;
    return nullptr;
}

const Touch* TouchEvent::on(const Node& node, Touch::Phase phase) const {
    for (const Touch& touch : touches)
        if (touch.phase == phase && touch.target->isWithin(node)) return &touch;
    return nullptr;
}

PointerTracker::PointerTracker(Node& node) : _node(node) {}

void PointerTracker::init() {
    _node.sigTouch.add(this, &PointerTracker::track);
    _node.sigRemoved.add(this, &PointerTracker::forget);
}

// The node has left the stage and won't get the end of the touch.
void PointerTracker::forget() {
    _over = _pressed = false;
}

void PointerTracker::track(TouchEvent& event) {
    const Touch* touch = event.on(_node);
    if (!touch) {
        _over = false;
        return sigOut.dispatch();
    }

    if (touch->phase == Touch::Phase::began && !_pressed) remember();
    if (_pressed && !isInside(*touch)) _over = false;  // sliding back does not make it a tap again
    Point at = touch->positionIn(_node);
    if (!_over && !_pressed) {
        _over = true;
        sigOver.dispatch(at);
    }
    switch (touch->phase) {
        case Touch::Phase::began:
            if (_pressed) return;
            _pressed = _over = true;
            return sigPressed.dispatch(at);
        case Touch::Phase::moved: return sigMoved.dispatch(at);
        case Touch::Phase::ended: {
            if (!_pressed) return;
            _pressed = false;
            const bool tapped = _over && touch->isTapOn(_node);
            return (tapped ? sigReleased : sigReleasedOutside).dispatch(at);
        }
        case Touch::Phase::hover:
        case Touch::Phase::stationary: return;
    }
}

void PointerTracker::remember() {
    _area = _node.touchBounds();
    _toArea = _node.matrix().inverted();
}

bool PointerTracker::isInside(const Touch& touch) const {
    const Node* parent = _node.parent();
    return _area.contains(_toArea * (parent ? parent->fromStage(touch.position) : touch.position));
}

}  // namespace rt
