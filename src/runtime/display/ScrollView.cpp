/*
 * Scrolls content by placing it at minus the scroll position, moved by a finger, by a glide after
 * the finger has left, or by a tween. follow() passes touches to press(), drag() and release().
 * After a drag or a hold, release() starts a Glide, which the frame signal steps until it rests.
 * _motion tells these paths what the others are doing, and stop() ends a running glide or tween
 * before another movement takes over. The position changes only in show(), and rest() closes a
 * scroll by bringing it back between the ends.
 */
#include "runtime/display/ScrollView.hpp"

#include "runtime/app/App.hpp"
#include "runtime/display/Stage.hpp"

namespace rt {

namespace {

constexpr double KEPT_SPEED = 0.95;  // after each SLOWING
constexpr Ms SLOWING = 1_s / 60, RETURN = 250_ms, SPEED_OVER = 100_ms;

double inches(double count) {
    return count * app().device.dotsPerInch;
}

// Beyond an elastic end, the content only moves half as far as the finger.
double stretched(double position, double end) {
    double inside = std::clamp(position, 0., end);
    return inside + (position - inside) / 2;
}

// The inverse of stretched(): with the end at 500, content shown at 550 belongs to a finger that
// has pulled it to 600.
double unstretched(double position, double end) {
    double inside = std::clamp(position, 0., end);
    return inside + (position - inside) * 2;
}

}  // namespace

// ---- Glide

Glide::Glide(double position, double speed, double end) : _position(position), _speed(speed) {
    double border = std::clamp(position, 0., end);
    if (position == border) return;
    // The content may already be moving back, and faster than startReturn() would begin.
    bool comesBackAlone = speed * (RETURN / 1_s) / (position - border) < -6;
    // With 40 points beyond an end, content coming back faster than 960 points a second is left to
    // coast, which carries it well inside.
    if (!comesBackAlone) startReturn(border, speed);
}

bool Glide::isCreeping() const {
    return !_isReturning && std::abs(_speed) < inches(1);
}

void Glide::startReturn(double border, double speed) {
    _border = border;
    // This happens at most once for a Glide, because the way back ends with speed 0. So _returned
    // still has its first value, 0.
    _overshoot = _position - border;
    _speed = speed / 2;
    _isReturning = true;
}

void Glide::step(Ms elapsed, double end, bool isElastic) {
    if (_isReturning) {
        // Limited to 1, where `left` is 0, so that even a very long frame ends exactly at the
        // border.
        _returned = std::min(_returned + elapsed / RETURN, 1.);
        double left = 1 - _returned;  // begins with the current speed and ends with none
        _position =
            _border + left * left * ((1 + 2 * _returned) * _overshoot + _returned * (RETURN / 1_s) * _speed);
        if (_returned < 1) return;
        _isReturning = false;
        _speed = 0;
        return;
    }
    // The power, and the matching exact distance below, make the path independent of the frame
    // rate. From 1000 points a second the content would coast about 325 points.
    double kept = std::pow(KEPT_SPEED, elapsed / SLOWING);
    _position += _speed * (SLOWING / 1_s) * (kept - 1) / std::log(KEPT_SPEED);
    _speed *= kept;

    double border = std::clamp(_position, 0., end);
    // Inside the ends the difference is 0, and on the way back from beyond one the product is
    // negative. Only content that still moves outwards is caught.
    if ((_position - border) * _speed <= 0) return;
    _position = border;
    // The return begins without overshoot, so its speed first carries the content out: 1000 points
    // a second give about 18.5 points.
    if (isElastic)
        startReturn(border, _speed);
    else
        _speed = 0;
}

// ---- ScrollView

ScrollView::ScrollView(Size size, Axis axis, Ref<Container> content)
    : _size(size), _axis(axis), _content(std::move(content)) {}

void ScrollView::init() {
    setClip(localBounds());
    add(*_content);
    measure();
    takeEarlyTouches();
    sigTouch.add(this, &ScrollView::follow);
    sigRemoved.add(this, [this] {  // the end of the touch will not be reported
        if (isScrolling()) scrollTo(_position);
    });
}

// The content's own place is subtracted because it changes with scrolling, and the length must
// not.
double ScrollView::contentLength() const {
    Rect area = _content->bounds();
    return _axis == Axis::x ? area.right() - _content->x() : area.bottom() - _content->y();
}

void ScrollView::measure() {
    // Content of 800 in a view of 600 can scroll by 200. Content that fits gets 0, and drag() then
    // refuses to start.
    _end = std::max(contentLength() - (_axis == Axis::x ? _size.width : _size.height), 0.);
    // A running movement is not disturbed here: it uses the new end from its next step, and rest()
    // clamps the position.
    if (!isScrolling()) show(std::clamp(_position, 0., _end));
}

void ScrollView::lineUp(double gap) {
    bool isRow = _axis == Axis::x;
    double at = 0;
    for (auto& child : _content->children()) {
        // With a gap of 10, children of 100 and 50 go to 0 and 110. The gap after the last child
        // is not part of the content's bounds.
        child->set(isRow ? Prop::x : Prop::y, at);
        at += (isRow ? child->width() : child->height()) + gap;
    }
    measure();
}

Node* ScrollView::hit(Point local) {
    if (Node* found = Container::hit(local)) return found;
    return Node::hit(local);
}

void ScrollView::scrollTo(double position) {
    stop();
    show(std::clamp(position, 0., _end));
    // Reports the end of a scroll that was under way. A finger that is merely pressed stays
    // pressed.
    if (isScrolling()) rest();
}

void ScrollView::scrollTo(double position, Ms duration) {
    stop();
    // Asked before _motion changes: a tween that replaces another movement continues the same
    // scroll, without a second sigStarted.
    bool isNew = !isScrolling();
    _motion = Motion::gliding;
    _tween = Ref<Tween>(&tween(*this, duration));
    _tween->value("scroll", _position, std::clamp(position, 0., _end), this, &ScrollView::show);
    _tween->sigDone.add(this, &ScrollView::rest);
    if (isNew) sigStarted.dispatch();
}

// ---- Touches

void ScrollView::follow(TouchEvent& event) {
    if (const Touch* touch = event.on(*this, Touch::Phase::began)) return press(*touch);
    // A tween started under a finger sets `gliding`, so the rest of that touch is ignored here.
    if (_motion == Motion::resting || _motion == Motion::gliding) return;
    for (Touch::Phase phase : {Touch::Phase::moved, Touch::Phase::ended}) {
        const Touch* touch = event.on(*this, phase);
        if (!touch || touch->id != _finger) continue;
        // The end of a drag still counts as a movement, to sample the last place for the speed.
        // Without a drag it must not start one.
        if (phase == Touch::Phase::moved || _motion == Motion::dragging)
            drag(along(touch->positionIn(*this)));
        if (phase == Touch::Phase::ended) release(touch->cancelled);
    }
}

void ScrollView::press(const Touch& touch) {
    if (_motion == Motion::held || _motion == Motion::dragging) return;  // another finger is scrolling
    // Resting first makes isScrolling() false, so this touch becomes `pressed` and is not taken
    // from the content.
    if (_frames && _glide->isCreeping()) rest();
    stop();
    _motion = isScrolling() ? Motion::held : Motion::pressed;
    _finger = touch.id;
    _pressedAt = along(touch.positionIn(*this));
    _samples.clear();
    sample(_pressedAt);
    if (_motion == Motion::held) stage().touches().take(_finger, *this);
    sigPressed.dispatch();
}

void ScrollView::drag(double finger) {
    sample(finger);
    if (_motion != Motion::dragging) {
        const double moved = finger - _pressedAt, trembling = inches(1. / 16);
        if (std::abs(moved) < trembling || _end == 0) return;
        // Content at 100, pressed at 300 with a trembling of 10, gets the grip 390 on the way to
        // 288 and moves to 102. It starts without a jump.
        _grip = unstretched(_position, _end) + _pressedAt + std::copysign(trembling, moved);
        if (std::exchange(_motion, Motion::dragging) == Motion::pressed) {
            stage().touches().take(_finger, *this);
            sigStarted.dispatch();
        }
    }
    double position = _grip - finger;
    show(_isElastic ? stretched(position, _end) : std::clamp(position, 0., _end));
}

void ScrollView::release(bool isCancelled) {
    if (_motion == Motion::pressed)
        _motion = Motion::resting;
    else
        glide(_motion == Motion::dragging && !isCancelled ? -speed() : 0);
}

void ScrollView::sample(double finger) {
    const Ms now = loop().turnMs();
    // A finger that stays still for longer than this before it leaves has only its last sample,
    // and speed() gives 0.
    std::erase_if(_samples, [&](Sample& old) { return now - old.time > SPEED_OVER; });
    _samples.push_back({finger, now});
}

double ScrollView::speed() {
    const Sample &first = _samples.front(), &last = _samples.back();
    const Ms time = last.time - first.time;
    return time > 0_ms ? (last.finger - first.finger) / (time / 1_s) : 0;
}

// ---- Movement without a finger

void ScrollView::glide(double speed) {
    _motion = Motion::gliding;
    _glide.emplace(_position, speed, _end);
    if (_glide->isResting()) return rest();
    _frames = loop().sigFrame.add(this, [this](Ms elapsed) {
        _glide->step(elapsed, _end, _isElastic);
        show(_glide->position());
        // A listener of sigScrolled may have stopped this glide inside show(). Then _frames is 0,
        // and rest() must not end what replaced it.
        if (_frames && _glide->isResting()) rest();
    });
}

// Leaves _motion as it is, so the caller has to set it. Both members are emptied before the old
// tween closes.
void ScrollView::stop() {
    end(std::exchange(_frames, 0));
    if (_tween) std::exchange(_tween, nullptr)->close();
}

void ScrollView::rest() {
    stop();
    show(std::clamp(_position, 0., _end));  // the content may have changed meanwhile
    // Set before the signal, so that a listener finds isScrolling() false and can start a new
    // scroll.
    _motion = Motion::resting;
    sigFinished.dispatch();
}

void ScrollView::show(double position) {
    if (_position == position) return;
    _position = position;
    _content->set(_axis == Axis::x ? Prop::x : Prop::y, -position);
    sigScrolled.dispatch();
}

}  // namespace rt
