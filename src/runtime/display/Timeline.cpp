#include "runtime/display/Timeline.hpp"

namespace rt {

void Timeline::insert(Ms at, Animation& animation) {
    Item item{at, Ref<Animation>(&animation)};
    animation.pause();
    animation.rewind(0_ms);
    auto next = std::find_if(_items.begin(), _items.end(), [&](Item& other) { return other.at > at; });
    _items.insert(next, std::move(item));
}

void Timeline::append(Animation& animation, Ms gap) {
    insert(length() + gap, animation);
}

void Timeline::clear() {
    _items.clear();
    rewind(0_ms);
    pause();
}

void Timeline::play() {
    auto isOver = [](Item& item) { return item.animation->_state == State::ended; };
    if (std::all_of(_items.begin(), _items.end(), isOver)) return sigDone.dispatch();
    Animation::play();
}

Ms Timeline::length() const {
    Ms length{};
    for (const Item& item : _items) length = std::max(length, item.at + item.animation->length());
    return length;
}

bool Timeline::show(Ms time) {
    _state = State::running;
    bool isOver = true;
    for (std::size_t i = 0; i < _items.size(); ++i) {
        Ms at = _items[i].at;
        if (!isReached(at, time)) return false;
        Animation& animation = *_items[i].animation;
        if (animation._state != State::ended) animation.advance(time - at);
        if (_state != State::running) return false;  // a listener has stopped it
        isOver &= animation._state == State::ended;
    }
    return isOver;
}

void Timeline::onClose() {
    Animation::onClose();
    _items.clear();
}

}  // namespace rt
