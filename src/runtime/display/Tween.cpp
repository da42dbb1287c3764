#include "runtime/display/Tween.hpp"

#include "runtime/display/Text.hpp"

namespace rt {

// ---- Animation

// Closes the animation when the target ends.
class Animation::Tie final : public Link {
public:
    Tie(Object& target, Animation& animation) : Link(&target), _animation(animation) {}
    ~Tie() override { _animation.close(); }

private:
    Animation& _animation;
};

void Animation::init() {
    _life.add(new Tie(_target, *this));
}

void Animation::onClose() {
    _state = State::ended;
    _life.removeAll();
}

void Animation::play() {
    if (_frames || _state == State::ended) return;
    rewind(_time);
    _frames = loop().sigFrame.add(this, [this] { advance(loop().turnMs() - _started); });
}

void Animation::pause() {
    if (_state == State::running) _state = State::resting;
    end(std::exchange(_frames, 0));
}

void Animation::complete() {
    if (_state != State::ended) advance(length());
}

void Animation::rewind(Ms time) {
    _time = time;
    _started = loop().runMs() - time;
    if (!closed()) _state = State::resting;
}

void Animation::finish() {
    _state = State::ended;
    end(std::exchange(_frames, 0));
}

void Animation::advance(Ms time) {
    _time = std::max(time, 0_ms);  // negative if it has started after the beginning of this turn
    if (!show(_time) || _state != State::running) return;  // a listener may have paused or closed it
    finish();
    sigDone.dispatch();
}

// ---- Tween

namespace {

Point between(Point start, Point end, double way) {
    return {start.x + (end.x - start.x) * way, start.y + (end.y - start.y) * way};
}

}  // namespace

Tween* Tween::s_first = nullptr;

Tween::Tween(Object& target, Ms duration)
    : Animation(target), _node(dynamic_cast<Node*>(&target)), _duration(duration) {}

void Tween::init() {
    _next = std::exchange(s_first, this);
    if (_next) _next->_previous = this;
    Animation::init();
}

void Tween::onClose() {
    Animation::onClose();
    (_previous ? _previous->_next : s_first) = _next;
    if (_next) _next->_previous = _previous;
}

Tween& Tween::to(Prop prop, double end) {
    if (prop == Prop::scale) return to(Prop::scaleX, end).to(Prop::scaleY, end);
    if (!closed()) trackOf(prop).to = end;
    return *this;
}

Tween& Tween::from(Prop prop, double start) {
    if (prop == Prop::scale) return from(Prop::scaleX, start).from(Prop::scaleY, start);
    if (closed()) return *this;
    Track& track = trackOf(prop);
    track.from = start;
    track.start = Start::given;
    _node->set(prop, start);
    return *this;
}

Tween& Tween::through(Point middle, Point end) {
    if (closed()) return *this;
    Point start = _node->position();
    Point control{2 * middle.x - (start.x + end.x) / 2, 2 * middle.y - (start.y + end.y) / 2};
    return value("way", 0, 1, _node, [=, node = _node](double way) {
        Point before = between(start, control, way), after = between(control, end, way);
        node->setPosition(between(before, after, way));
        node->setRotation(std::atan2(after.y - before.y, after.x - before.x));
    });
}

Tween& Tween::duration(Ms duration) {
    _duration = duration;
    return *this;
}

Tween& Tween::delay(Ms delay) {
    _delay = delay;
    return *this;
}

Tween& Tween::ease(Ease ease) {
    _ease = ease;
    return *this;
}

Tween& Tween::repeat(int times, Ms pause) {
    _repeat = times;
    _pause = pause;
    return *this;
}

Tween& Tween::yoyo(bool on) {
    _yoyo = on;
    return *this;
}

Tween& Tween::add(Track track) {
    if (_state == State::running) _state = State::resting;  // begin() will run again, for the new track
    std::erase_if(_tracks, [&](Track& other) { return other.what == track.what; });
    _tracks.push_back(std::move(track));
    return *this;
}

Tween::Track& Tween::trackOf(Prop prop) {
    if (!_node) fail(0, "only nodes have properties");
    for (Track& track : _tracks)
        if (track.what == std::variant<Prop, std::string>(prop)) return track;
    add({prop, 0, _node->get(prop), {}});
    return _tracks.back();
}

void Tween::restart(bool withDelay) {
    rewind(withDelay ? 0_ms : _delay);
    for (Track& track : _tracks) track.taken = false;
    _hasStarted = false;
    play();
}

void Tween::forgetStart() {
    for (Track& track : _tracks)
        if (track.start == Start::read) track.start = Start::unread;
}

Ms Tween::length() const {
    if (_repeat < 0) return Ms{HUGE_VAL};
    return _delay + _duration + _repeat * (_duration + _pause);
}

Tween::Moment Tween::momentAt(Ms time) const {
    const Ms sinceDelay = std::max(time - _delay, 0_ms);
    if (!isReached(_duration, sinceDelay)) return {sinceDelay / _duration, false, false};
    if (isReached(length(), time)) return {1, _yoyo && _repeat % 2, true};

    const Ms period = _duration + _pause;
    if (period <= 0_ms) return {1, false, false};
    auto run = std::int64_t(sinceDelay / period);
    const Ms inRun = sinceDelay - run * period;
    return {inRun < _duration ? inRun / _duration : 1, _yoyo && run % 2, false};
}

double Tween::progress() const {
    return momentAt(time()).part;
}

double Tween::totalProgress() const {
    return isReached(length(), time()) ? 1 : std::max(time() - _delay, 0_ms) / (length() - _delay);
}

bool Tween::show(Ms time) {
    if (!isReached(_delay, time)) return false;
    try {
        return move(time);
    } catch (...) {
        finish();  // or it would fail again in each frame
        throw;
    }
}

bool Tween::move(Ms time) {
    if (_state != State::running) begin();
    Moment moment = momentAt(time);
    double way = _ease(moment.isBack ? 1 - moment.part : moment.part, _duration);
    for (std::size_t i = 0; i < _tracks.size() && _state == State::running; ++i) {
        const Track& track = _tracks[i];
        if (track.taken) continue;
        double value = way == 1 ? track.to : track.from + (track.to - track.from) * way;
        if (track.show)
            track.show(value);
        else
            _node->set(std::get<Prop>(track.what), value);
    }
    if (_state == State::running) sigUpdate.dispatch();
    return moment.isLast;
}

void Tween::begin() {
    _state = State::running;
    for (Tween* other = s_first; other;) {
        Tween* next = other->_next;  // `other` may close
        if (other != this && &other->_target == &_target && other->_state == State::running)
            other->loseTo(*this);
        other = next;
    }
    if (!std::exchange(_hasStarted, true)) sigStart.dispatch();
    if (_state != State::running) return;
    for (Track& track : _tracks) {
        if (track.start != Start::unread) continue;
        track.from = _node->get(std::get<Prop>(track.what));
        track.start = Start::read;
    }
}

void Tween::loseTo(const Tween& newer) {
    bool loses = false;
    for (Track& track : _tracks) {
        if (track.taken) continue;
        track.taken = std::any_of(newer._tracks.begin(), newer._tracks.end(), [&](const Track& other) {
            return !other.taken && other.what == track.what;
        });
        loses |= track.taken;
    }
    if (loses && std::all_of(_tracks.begin(), _tracks.end(), [](Track& track) { return track.taken; }))
        finish();
}

void Tween::endAll(const Object& target) {
    for (Tween* tween = s_first; tween;) {
        Tween* next = tween->_next;
        if (&tween->_target == &target) tween->close();
        tween = next;
    }
}

Tween& tween(Object& target, Ms duration) {
    Ref<Tween> made = make<Tween>(target, duration);
    made->play();
    return *made;
}

Tween& fade(Node& node, double alpha, Ms duration) {
    Tween& made = tween(node, duration).to(Prop::alpha, alpha);
    made.sigStart.add(&node, [&node] { node.setVisible(true); });
    made.sigDone.add(&node, [&node] {
        if (node.alpha() == 0) node.setVisible(false);
    });
    return made;
}

Tween& count(Text& text, double from, double to, Ms duration, std::function<std::string(double)> format) {
    auto show = [&text, format = std::move(format)](double number) { text.setText(format(number)); };
    show(from);
    return tween(text, duration).value("number", from, to, &text, std::move(show));
}

}  // namespace rt
