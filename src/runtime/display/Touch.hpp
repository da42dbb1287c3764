#pragma once
#include <vector>

#include "runtime/display/Node.hpp"

namespace rt {

// One finger, or the mouse as finger 0.
struct Touch {
    enum class Phase {
        hover,  // the mouse without a press; the target follows it
        began,  // the target is fixed until the end, also when the finger slides off
        moved,
        stationary,  // another finger changed
        ended,
    };

    Point positionIn(const Node& node) const { return node.fromStage(position); }

    int id = 0;
    Phase phase = Phase::hover;
    Point position;  // on the stage
    Ref<Node> target;
    bool cancelled = false;  // ended without a release: restores looks, triggers nothing
};

// All current touches, given to the target of the one that changed, then to each ancestor.
class TouchEvent {
public:
    explicit TouchEvent(std::vector<Touch> touches) : touches(std::move(touches)) {}

    const Touch* on(const Node& node) const;  // the first on it or on what it contains, or none
    const Touch* on(const Node& node, Touch::Phase phase) const;
    void stop() { _stopped = true; }  // goes no further up
    bool stopped() const { return _stopped; }

    std::vector<Touch> touches;

private:
    bool _stopped = false;
};

// Turns the touches on a node into pointer events, with the position in the node's space.
class PointerTracker : public Object {
public:
    explicit PointerTracker(Node& node);
    void init() override;

    Signal<Point> sigOver;  // any touch while neither over nor pressed
    Signal<Point> sigPressed;
    Signal<Point> sigMoved;
    Signal<Point> sigReleased;         // a tap: pressed and released on the node
    Signal<Point> sigReleasedOutside;  // slid off before, or cancelled
    Signal<> sigOut;

private:
    void track(TouchEvent& event);
    void forget();
    void remember();
    bool isInside(const Touch& touch) const;

    Node& _node;
    Rect _area;      // as it was at the press, so a button may shrink under the finger
    Matrix _toArea;  // from the parent's space
    bool _over = false, _pressed = false;
};

}  // namespace rt
