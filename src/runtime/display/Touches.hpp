#pragma once
#include "runtime/display/Touch.hpp"
#include "runtime/value/Ms.hpp"

namespace rt {

// Queues the touches that the window reports, and delivers them to the scene, with one event for each change.
//
// A tap reaches only what the player can have meant:
// - Nobody can mean a screen, a pop-up or a machine that has only just appeared.
// - Many players tap twice or more where one tap would do. So a tap that quickly follows another at the same place is
//   lost if that one has changed what lies there. Otherwise, what both have hit takes them as one.
// In a list, a finger that moves further than it slips doesn't tap at all.
class Touches {
public:
    // From the end of a tap to the beginning of the next one.
    static constexpr Ms DOUBLE_TAP = 400_ms,  // they are meant as one
        HASTE = 1100_ms;                      // the player hasn't seen what the first one has changed
    static constexpr Ms GLANCE = 500_ms;      // until players have seen what has appeared

    Touches(Container& root, Container& top) : _root(root), _top(top) {}

    void report(int id, Touch::Phase phase, Point position, bool cancelled = false);
    bool areWaiting() const { return !_queue.empty(); }
    void deliver();    // called in each frame
    void cancelAll();  // at once; for when releases won't be reported any more

    // Called when a screen, a pop-up or a machine appears: until the player can have seen it, nothing takes a tap.
    void awaitGlance();
    Ms seenFrom() const { return _appeared + GLANCE; }
    // Then the next tap counts everywhere.
    Ms calmFrom() const { return std::max(_tapped + HASTE, seenFrom()); }

    // Makes `node` the target of a touch. If the former target is inside of `node`, the touch is cancelled there.
    void take(int id, Node& node);

private:
    struct Change {
        int id;
        Touch::Phase phase;
        Point position;
        bool cancelled;
        Ms time;
    };
    void apply(const Change& change);
    Node& targetAt(Point position);
    static Node& listAround(Node& node);
    void beginTap(Touch& touch, Ms now);
    void endTap(const Touch& touch, Ms now);
    void beginDrag(Touch& touch);
    static void send(Node& target, TouchEvent event, const Node* upTo = nullptr);

    Container &_root, &_top;
    std::vector<Change> _queue;
    std::vector<Touch> _current;

    Ms _appeared{-1e9};  // when something has last appeared

    // Taps that quickly follow each other at one place.
    Ref<Node> _first;  // what has heard the first one; null: there was none
    Point _place;
    Ms _began{}, _tapped{-1e9};  // when the first one began, and the last one ended
};

}  // namespace rt
