#pragma once
#include "runtime/display/Touch.hpp"

namespace rt {

// The fingers of the stage: queues what the window system reports and hands it to the scene, one event a change.
class Touches {
public:
    Touches(Container& root, Container& top) : _root(root), _top(top) {}

    void report(int id, Touch::Phase phase, Point position, bool cancelled = false);
    bool areWaiting() const { return !_queue.empty(); }
    void deliver();    // in each frame
    void cancelAll();  // at once: the scene stops, releases will not be reported

    // From now on the touch belongs to `node`. What it lay on within that node hears a cancelled end.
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
