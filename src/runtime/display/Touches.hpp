#pragma once
#include "runtime/display/Touch.hpp"
#include "runtime/value/Ms.hpp"

namespace rt {

// Queues the touches that the window reports, and delivers them to the scene, with one event for each change.
//
// A tap reaches only what the player can have meant:
// - Many players tap twice or more where one tap would do. So taps that follow each other quickly, no further than a
//   finger's width from the first one, are a series: each reaches only what could be reached at its place when the
//   series began, and each node takes them as one tap.
// - Nobody can mean a screen, a pop-up or a machine that has only just appeared.
class Touches {
public:
    static constexpr Ms DOUBLE_TAP = 700_ms;  // from the end of a tap to the beginning of one that repeats it

    Touches(Container& root, Container& top) : _root(root), _top(top) {}

    void report(int id, Touch::Phase phase, Point position, bool cancelled = false);
    bool areWaiting() const { return !_queue.empty(); }
    void deliver();    // called in each frame
    void cancelAll();  // at once; for when releases won't be reported any more

    // Called when a screen, a pop-up or a machine appears: until the player can have seen it, nothing takes a tap.
    void rest();
    Ms restsUntil() const { return _restsUntil; }
    Ms calmFrom() const { return std::max(_calmFrom, _restsUntil); }  // then the next tap counts everywhere

    // Ends a series. Called when something leaves that players tap away: they go on at once with what lies below.
    void beginAnew() { _first = {}; }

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
    void beginTap(Touch& touch, Ms now);
    void endTap(const Touch& touch, Ms now);
    void beginSeries(Point position);
    std::uint64_t spotAt(Point position) const;
    void mark(Node& node, std::uint64_t spots) const;
    static void send(Node& target, TouchEvent event, const Node* upTo = nullptr);

    Container &_root, &_top;
    std::vector<Change> _queue;
    std::vector<Touch> _current;

    std::uint32_t _series = 0;         // number of the last one
    std::optional<Point> _first;       // the place of its first tap
    Ms _goesOnUntil{}, _lastsUntil{};  // unless another tap follows, and in any case
    Ms _calmFrom{};                    // after a pause since the last tap, wherever that was
    Ms _restsUntil{};
    std::optional<Point> _ledHere;  // the place of the tap right before the rest
};

}  // namespace rt
