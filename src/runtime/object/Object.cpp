#include "runtime/object/Object.hpp"

#include <cassert>
#include <exception>
#include <vector>

#include "runtime/loop/Loop.hpp"
#include "runtime/signal/Hub.hpp"

namespace rt {

namespace {
Object* s_toFree = nullptr;
Module* s_current = nullptr;
Module* s_fault = nullptr;
}  // namespace

Object* Object::s_all = nullptr;

Object::Object(Lives lives) : _next(s_all), _home(s_current), _lives(lives) {
    if (s_all) s_all->_previous = this;
    s_all = this;
}

Object::~Object() {
    assert((_made || std::uncaught_exceptions()) && "objects are made by make<T>(), or init() never runs");
    _closed = true;
    endLinks();
    (_previous ? _previous->_next : s_all) = _next;
    if (_next) _next->_previous = _previous;
}

void Object::start(Object& object) {
    object._made = true;
    object.init();
}

void Object::close() {
    if (_closed) return;
    _closed = true;
    hold();  // the registrations that end now may be all that keeps it alive
    try {
        onClose();
    } catch (...) {
        Loop::reportUncaught();  // the destructor of a Ref may be the caller, and must not throw
    }
    endLinks();
    drop();
}

void Object::end(Id id) {
    if (!id) return;
    for (Link* link = _links; link; link = link->_nextOwned)
        if (link->_id == id) return link->end();
}

void Object::endLinks() {
    while (_links) _links->end();
}

void Object::lastReferenceGone() {
    if (!_closed) close();  // close() itself calls this function again at its end
    if (_references || _toBeFreed) return;
    _toBeFreed = true;
    _nextToFree = std::exchange(s_toFree, this);
}

void Object::freeClosed() {
    while (Object* object = s_toFree) {
        s_toFree = object->_nextToFree;
        object->_toBeFreed = false;
        if (!object->_references) delete object;  // unless somebody has taken a new Ref since
    }
}

void Object::closeAllOf(Module& module) {
    for (std::vector<Ref<Object>> open;; open.clear()) {  // closing an object may create others
        each([&](Object& object) {
            if (object._home == &module && !object._closed) open.emplace_back(&object);
        });
        if (open.empty()) return;
        for (auto& object : open) object->close();
    }
}

Inside::Inside(Module* module) : _outer(std::exchange(s_current, module)) {}

Inside::~Inside() {
    if (s_current && std::uncaught_exceptions()) s_fault = s_current;
    s_current = _outer;
}

Module* Inside::current() {
    return s_current;
}

void Inside::enter(Module* module) {
    s_current = module;
}

Module* Inside::takeFault() {
    return std::exchange(s_fault, nullptr);
}

}  // namespace rt
