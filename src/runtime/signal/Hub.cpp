#include "runtime/signal/Hub.hpp"

#include <cassert>

namespace rt {

static Id s_lastId = 0;

Link::Link(Object* owner, Identity identity) : _owner(owner), _nextOwned(owner->_links), _identity(identity) {
    if (_nextOwned) _nextOwned->_previousOwned = this;
    owner->_links = this;
    if (owner->_lives == Lives::whileWaiting) owner->hold();
}

void Link::end() {
    if (!_owner) return;
    Object* owner = std::exchange(_owner, nullptr);
    (_previousOwned ? _previousOwned->_nextOwned : owner->_links) = _nextOwned;
    if (_nextOwned) _nextOwned->_previousOwned = _previousOwned;

    if (_hub && _hub->_walks) {
        _hub->_hasEnded = true;  // the link's closure may be running now; leave() frees it
    } else {
        if (_hub) _hub->unlink(this);
        delete this;
    }
    if (owner->_lives == Lives::whileWaiting) owner->drop();
}

Hub::~Hub() {
    assert(!_walks && "a signal died while it was dispatching: it must be a field of an Object");
    removeAll();
}

Id Hub::add(Link* link, double order) {
    if (link->_owner->closed()) {
        link->end();
        return 0;
    }
    if (link->_identity)
        for (Link* other = _first; other; other = other->_next)
            if (other->_owner == link->_owner && other->_identity == link->_identity && !other->_called) {
                link->end();
                return other->_id;
            }
    link->_hub = this;
    link->_order = order;
    link->_id = ++s_lastId;
    place(link);
    return link->_id;
}

Id Hub::once(Link* link, double order) {
    link->_once = true;
    return add(link, order);
}

Id Hub::repeat(Link* link, double first, double period) {
    link->_period = period;
    return add(link, first);
}

void Hub::remove(const Object* owner, const Identity& identity) {
    for (Link* link = _first; link; link = link->_next)
        if (link->_owner == owner && link->_identity == identity) return link->end();
}

void Hub::removeAll() {
    ++_walks;
    for (Link* link = _first; link; link = link->_next) link->end();
    leave();
}

double Hub::firstOrder() const {
    for (Link* link = _first; link; link = link->_next)
        if (link->_owner) return link->_order;
    return LAST;
}

void Hub::place(Link* link) {
    Link* before = _last;
    while (before && before->_order > link->_order) before = before->_previous;
    link->_previous = before;
    link->_next = before ? before->_next : _first;
    (before ? before->_next : _first) = link;
    (link->_next ? link->_next->_previous : _last) = link;
}

void Hub::unlink(Link* link) {
    (link->_previous ? link->_previous->_next : _first) = link->_next;
    (link->_next ? link->_next->_previous : _last) = link->_previous;
}

void Hub::leave() {
    while (_walks == 1 && std::exchange(_hasEnded, false)) {  // freeing a closure may end other links
        for (Link* link = _first; link;) {
            Link* next = link->_next;
            if (!link->_owner) {
                unlink(link);
                delete link;
            }
            link = next;
        }
    }
    --_walks;
}

// ---- Walk

Hub::Walk::Walk(Hub& hub) : _module(Inside::current()), _hub(hub), _following(hub._first), _newest(s_lastId) {
    ++_hub._walks;
}

Hub::Walk::~Walk() {
    if (_at) finish();
    _hub.leave();
}

Link* Hub::Walk::next(double upTo) {
    if (_at) finish();
    for (Link* link = _following; link && link->_order <= upTo; link = link->_next) {
        if (!link->_owner || link->_called || link->_id > _newest) continue;
        link->_called = link->_once;  // a dispatch from within the callback must not call it again
        _upTo = upTo;
        Inside::enter(link->_owner->_home);
        if (link->_owner->_lives == Lives::whileWaiting) (_waiting = link->_owner)->hold();
        return _at = link;
    }
    return nullptr;
}

void Hub::Walk::finish() {
    Link* link = std::exchange(_at, nullptr);
    _following = link->_next;
    if (link->_owner && link->_once) {
        link->end();
    } else if (link->_owner && link->_period > 0) {  // schedules a timer's next tick; missed ones are dropped
        _hub.unlink(link);
        link->_order += link->_period;
        if (link->_order <= _upTo) link->_order = _upTo + link->_period;
        _hub.place(link);
    }
    if (_waiting) std::exchange(_waiting, nullptr)->drop();
}

}  // namespace rt
