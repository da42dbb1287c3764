#include "runtime/display/Touches.hpp"

#include <cmath>

#include "runtime/loop/Loop.hpp"

namespace rt {

using Phase = Touch::Phase;

namespace {

constexpr int MOUSE = 0;       // hovers again after a release
constexpr double FINGER = 40;  // taps within this distance are at the same place

bool isPressed(const Touch& touch) {
    return touch.phase != Phase::hover && touch.phase != Phase::ended;
}

}  // namespace

void Touches::report(int id, Phase phase, Point position, bool cancelled) {
    if (phase == Phase::moved || phase == Phase::hover)  // only the last of several moves in a frame counts
        for (auto change = _queue.rbegin(); change != _queue.rend(); ++change) {
            if (change->phase != Phase::moved && change->phase != Phase::hover) break;
            if (change->id != id || change->phase != phase) continue;
            change->position = position;
            return;
        }
    _queue.push_back({id, phase, position, cancelled, loop().runMs()});
}

void Touches::deliver() {
    for (const Change& change : std::exchange(_queue, {})) loop().guarded([&] { apply(change); });
}

void Touches::cancelAll() {
    _queue.clear();
    for (const Touch& touch : std::vector<Touch>(_current)) {
        if (!isPressed(touch)) continue;
        try {  // not by loop().guarded(), which frees objects that the caller may still use
            apply({touch.id, Phase::ended, touch.position, true, {}});
        } catch (...) { Loop::reportUncaught(); }
    }
}

void Touches::take(int id, Node& node) {
    auto touch = std::find_if(_current.begin(), _current.end(), [&](auto& touch) { return touch.id == id; });
    if (touch == _current.end()) return;
    _tappedAt = {};  // a drag is no tap
    Ref<Node> former = std::exchange(touch->target, Ref<Node>(&node));
    if (former == touch->target || !former->isWithin(node)) return;

    std::vector<Touch> seen = _current;
    Touch& cancelled = seen[touch - _current.begin()];
    cancelled.phase = Phase::ended;
    cancelled.cancelled = true;
    cancelled.target = former;
    send(*former, TouchEvent(std::move(seen)), &node);
}

void Touches::apply(const Change& change) {
    auto known =
        std::find_if(_current.begin(), _current.end(), [&](auto& touch) { return touch.id == change.id; });
    bool begins = change.phase == Phase::hover || change.phase == Phase::began;
    if (!begins && (known == _current.end() || !isPressed(*known)))
        return;  // this touch was cancelled when the scene stopped
    Touch& touch = known != _current.end() ? *known : _current.emplace_back();

    Ref<Node> former = touch.target;
    for (Touch& other : _current)
        if (isPressed(other)) other.phase = Phase::stationary;
    touch.id = change.id;
    touch.phase = change.phase;
    touch.position = change.position;
    touch.cancelled = change.cancelled;
    if (begins) touch.target = Ref<Node>(&targetAt(change.position));
    if (change.phase == Phase::began)
        beginTap(touch, change.time);
    else if (!touch.target->onStage())
        touch.target = Ref<Node>(&_root);

    Ref<Node> target = touch.target;
    TouchEvent event(_current);
    if (change.phase == Phase::ended) {
        endTap(touch, change.time);
        if (change.id == MOUSE)
            touch.phase = Phase::hover;
        else
            _current.erase(_current.begin() + (&touch - _current.data()));
    }
    if (begins && former && former != target) send(*former, event);
    send(*target, event);
}

Node& Touches::targetAt(Point position) {
    if (Node* found = _top.hit(position)) return *found;
    if (Node* found = _root.hit(position)) return *found;
    return _root;
}

void Touches::beginTap(Touch& touch, Ms now) {
    Node* node = touch.target.get();
    touch.isRepeated = now < _repeatable && isAtLastTap(touch.position);
    if (touch.isRepeated) {
        while (node->_tap != _tap && node->parent()) node = node->parent();
        touch.target = Ref<Node>(node);
        for (; node; node = node->parent())
            if (node->_takesEachTap) touch.isRepeated = false;
        return;
    }
    ++_tap;
    _tappedAt = touch.position;
    _repeatable = {};
    for (; node; node = node->parent()) node->_tap = _tap;
}

// Only taps that count can be repeated, or a player who taps on and on would never reach what has come.
void Touches::endTap(const Touch& touch, Ms now) {
    if (!touch.cancelled && !touch.isRepeated && isAtLastTap(touch.position)) _repeatable = now + DOUBLE_TAP;
}

bool Touches::isAtLastTap(Point position) const {
    return _tappedAt && std::hypot(position.x - _tappedAt->x, position.y - _tappedAt->y) < FINGER;
}

// Sends the event to the target and to each ancestor below `upTo`. All of them are kept alive meanwhile.
void Touches::send(Node& target, TouchEvent event, const Node* upTo) {
    std::vector<Ref<Node>> chain;
    for (Node* node = &target; node && node != upTo; node = node->parent()) chain.emplace_back(node);
    for (auto& node : chain) {
        if (event.stopped()) return;
        if (node->onStage() && !node->closed()) node->sigTouch.dispatch(event);
    }
}

}  // namespace rt
