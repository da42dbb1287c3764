#pragma once
#include "runtime/display/Touch.hpp"
#include "runtime/value/Ms.hpp"

namespace rt {

// Queues the touches that the window reports, and delivers them to the scene, with one event for each change.
//
// Many players tap twice where one tap would do. So a tap that follows another one quickly at the same place reaches
// only nodes that the first one has reached. If these have made way for something else, it reaches nothing.
class Touches {
public:
    static constexpr Ms DOUBLE_TAP = 700_ms;  // from the end of a tap to the beginning of one that repeats it

    Touches(Container& root, Container& top) : _root(root), _top(top) {}

    void report(int id, Touch::Phase phase, Point position, bool cancelled = false);
    bool areWaiting() const { return !_queue.empty(); }
    void deliver();    // called in each frame
    void cancelAll();  // at once; for when releases won't be reported any more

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
    bool isAtLastTap(Point position) const;
    static void send(Node& target, TouchEvent event, const Node* upTo = nullptr);

    Container &_root, &_top;
    std::vector<Change> _queue;
    std::vector<Touch> _current;

    std::uint32_t _tap = 0;  // number of the last tap, not counting those that have repeated it
    std::optional<Point> _tappedAt;
    Ms _repeatable{};  // until then, a tap at this place repeats the last one
};

}  // namespace rt
