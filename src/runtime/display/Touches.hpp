#pragma once
#include "runtime/display/Touch.hpp"

namespace rt {

// Queues the touches that the window reports, and delivers them to the scene, with one event for each change.
class Touches {
public:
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
    };
    void apply(const Change& change);
    Node& targetAt(Point position);
    static void send(Node& target, TouchEvent event, const Node* upTo = nullptr);

    Container &_root, &_top;
    std::vector<Change> _queue;
    std::vector<Touch> _current;
};

}  // namespace rt
