#include "runtime/display/Touches.hpp"

#include <cmath>

#include "runtime/app/App.hpp"
#include "runtime/loop/Loop.hpp"

namespace rt {

using Phase = Touch::Phase;

namespace {

constexpr int MOUSE = 0;  // hovers again after a release

constexpr Ms GLANCE = 500_ms,  // until players have seen what has appeared
    TO_READ = 500_ms,   // how much longer they pause for a price that has appeared right below the finger
    LONGEST = 2500_ms;  // from the first tap of a series: who still goes on means what is there now

// Around the first tap of a series lie 7 x 7 spots, as far as a finger slips. Nodes keep a bit for each.
constexpr int SPOTS = 3;  // in each direction
constexpr std::uint64_t TAPPED = std::uint64_t(1) << 63;

double betweenSpots() {             // in pixels
    constexpr double FINGER = 0.3;  // inches
    return FINGER * app().device.dotsPerInch / SPOTS;
}

bool isNear(const std::optional<Point>& place, Point position) {
    return place && std::hypot(position.x - place->x, position.y - place->y) < SPOTS * betweenSpots();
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
    beginAnew();  // a drag is no tap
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

void Touches::rest() {
    const Ms now = loop().runMs();
    _restsUntil = now + GLANCE;
    _ledHere = now < _calmFrom ? _first : std::nullopt;
}

// Looks for what the tap can mean, from its target upwards.
void Touches::beginTap(Touch& touch, Ms now) {
    const bool rests = now < _restsUntil;
    const Ms calmFrom =
        isNear(_ledHere, touch.position) ? std::max(_calmFrom, _restsUntil + 1_s) + TO_READ : _calmFrom;
    if (!rests && !(now < _goesOnUntil && isNear(_first, touch.position))) beginSeries(touch.position);
    auto canBeMeant = [&](const Node& node) {
        return !rests && node._series == _series && node._spots & (spotAt(touch.position) | TAPPED);
    };
    Node* node = touch.target.get();
    while (node->parent() && !canBeMeant(*node) && !node->_takesEarlyTouches) node = node->parent();
    touch.target = Ref<Node>(node);
    touch.tapped = nullptr;
    if (!canBeMeant(*node)) return;
    for (; node; node = node->parent()) {
        if (node->_takesCalmTaps && now < calmFrom) return void(touch.tapped = nullptr);
        if (node->_takesEachTap || !(node->_spots & TAPPED)) touch.tapped = Ref<Node>(node);
    }
    mark(*touch.target, TAPPED);
}

void Touches::endTap(const Touch& touch, Ms now) {
    if (touch.cancelled) return;
    _calmFrom = now + DOUBLE_TAP;
    if (!isNear(_first, touch.position)) return;
    if (_goesOnUntil == Ms{}) _lastsUntil = now + LONGEST;
    _goesOnUntil = std::min(_calmFrom, _lastsUntil);
}

void Touches::beginSeries(Point position) {
    ++_series;
    _first = position;
    _goesOnUntil = {};
    for (int x = -SPOTS; x <= SPOTS; ++x)
        for (int y = -SPOTS; y <= SPOTS; ++y) {
            const Point spot = position + Point{x * betweenSpots(), y * betweenSpots()};
            mark(targetAt(spot), spotAt(spot));
        }
}

std::uint64_t Touches::spotAt(Point position) const {
    const Point way = position - *_first;
    auto number = [](double along) { return std::lround(along / betweenSpots()) + SPOTS; };
    return std::uint64_t(1) << (number(way.x) * (2 * SPOTS + 1) + number(way.y));
}

void Touches::mark(Node& node, std::uint64_t spots) const {
    for (Node* each = &node; each; each = each->parent()) {
        if (std::exchange(each->_series, _series) != _series) each->_spots = 0;
        each->_spots |= spots;
    }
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
