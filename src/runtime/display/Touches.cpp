#include "runtime/display/Touches.hpp"

#include <cmath>

#include "runtime/app/App.hpp"
#include "runtime/loop/Loop.hpp"

namespace rt {

using Phase = Touch::Phase;

namespace {

constexpr int MOUSE = 0;  // hovers again after a release

constexpr Ms LONGEST = 1500_ms;  // who still taps at the same place means what is there now

bool isNear(Point place, Point position) {
    constexpr double SLIP = 6 / 25.4;  // of a finger, in inches
    return std::hypot(position.x - place.x, position.y - place.y) < SLIP * app().device.dotsPerInch;
}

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
    beginDrag(*touch);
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
    if (!begins && !isNear(touch.start, touch.position) && listAround(*touch.target)._takesEarlyTouches)
        beginDrag(touch);

    Ref<Node> target = touch.target;
    TouchEvent event(_current);
    if (change.phase == Phase::ended) {
        endTap(touch, change.time);
        if (change.id == MOUSE) {
            touch.phase = Phase::hover;
            touch.tapped = nullptr;
        } else {
            _current.erase(_current.begin() + (&touch - _current.data()));
        }
    }
    if (begins && former && former != target) send(*former, event);
    send(*target, event);
}

Node& Touches::targetAt(Point position) {
    if (Node* found = _top.hit(position)) return *found;
    if (Node* found = _root.hit(position)) return *found;
    return _root;
}

// The root, if there is none.
Node& Touches::listAround(Node& node) {
    Node* list = &node;
    while (list->parent() && !list->_takesEarlyTouches) list = list->parent();
    return *list;
}

void Touches::awaitGlance() {
    _appeared = loop().runMs();
}

void Touches::beginTap(Touch& touch, Ms now) {
    touch.start = touch.position;
    touch.tapped = nullptr;
    const bool hasChanged = _first && !targetAt(_place).isWithin(*_first);
    const Ms end =
        std::min(_tapped + (hasChanged ? HASTE : DOUBLE_TAP), std::max(_began, _appeared) + LONGEST);
    const bool follows = _first && isNear(_place, touch.position) && now < end;
    if (now < seenFrom() || (follows && hasChanged)) {
        touch.target = Ref<Node>(&listAround(*touch.target));
        return;
    }
    for (Node* node = touch.target.get(); node; node = node->parent())
        if (!follows || node->_takesEachTap || !_first->isWithin(*node)) touch.tapped = Ref<Node>(node);
    if (follows) return;
    _first = touch.target;
    while (_first->parent() && _first->sigTouch.empty()) _first = Ref<Node>(_first->parent());
    _place = touch.position;
    _began = now;
}

void Touches::endTap(const Touch& touch, Ms now) {
    if (touch.cancelled) return;
    if (_tapped < _began) _began = now;  // a slow first tap
    _tapped = now;
}

// A drag is no tap, and the next tap doesn't follow it.
void Touches::beginDrag(Touch& touch) {
    touch.tapped = nullptr;
    _first = nullptr;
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
