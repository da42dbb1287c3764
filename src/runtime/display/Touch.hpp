#pragma once
#include <vector>

#include "runtime/display/Node.hpp"

namespace rt {

// One finger, or the mouse as finger 0.
struct Touch {
    enum class Phase {
        hover,  // the mouse without a pressed button; its target is what lies below it
        began,  // the target stays the same until the end, even if the finger leaves it
        moved,
        stationary,  // another finger has changed
        ended,
    };

    Point positionIn(const Node& node) const { return node.fromStage(position); }
    bool isTapOn(const Node& node) const { return !cancelled && tapped && node.isWithin(*tapped); }

    int id = 0;
    Phase phase = Phase::hover;
    Point start, position;  // on the stage
    Ref<Node> target;
    bool cancelled = false;  // ended without a release: nodes reset their look but don't react
    Ref<Node> tapped;        // the highest node that takes it as a tap; null: none does
};

// All current touches. The event goes to the target of the touch that has changed, then to each of its ancestors.
class TouchEvent {
public:
    explicit TouchEvent(std::vector<Touch> touches) : touches(std::move(touches)) {}

    const Touch* on(const Node& node) const;  // the first touch on the node or its children, or null
    const Touch* on(const Node& node, Touch::Phase phase) const;
    void stop() { _stopped = true; }  // the next ancestors don't get the event
    bool stopped() const { return _stopped; }

    std::vector<Touch> touches;

private:
    bool _stopped = false;
};

// Turns the touches on a node into pointer events, with the position in the node's space. Quick taps count as one,
// unless the node takes each.
class PointerTracker : public Object {
public:
    explicit PointerTracker(Node& node);
    void init() override;

    Signal<Point> sigOver;  // the mouse or a finger has come onto the node
    Signal<Point> sigPressed;
    Signal<Point> sigMoved;
    Signal<Point> sigReleased;         // a tap: pressed and released on the node
    Signal<Point> sigReleasedOutside;  // the finger had left the node, or this is no tap on it
    Signal<> sigOut;

private:
    void track(TouchEvent& event);
    void forget();
    void remember();
    bool isInside(const Touch& touch) const;

    Node& _node;
    Rect _area;      // at the time of the press, because a pressed button may shrink
    Matrix _toArea;  // from the parent's space to that of _area
    bool _over = false, _pressed = false;
};

}  // namespace rt
