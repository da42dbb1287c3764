#pragma once
#include <optional>
#include <vector>

#include "runtime/display/Touch.hpp"
#include "runtime/display/Tween.hpp"

namespace rt {

enum class Axis { x, y };

// How content moves on by itself once the finger has left it. Positions run from 0 to `end`.
class Glide {
public:
    Glide(double position, double speed, double end);  // speed of the finger, points a second

    double position() const { return _position; }
    bool isResting() const { return !_isReturning && std::abs(_speed) < SLOWEST; }
    void step(Ms elapsed, double end, bool isElastic);

private:
    static constexpr double SLOWEST = 20;
    void startReturn(double border, double speed);

    double _position, _speed;
    double _border = 0, _overshoot = 0, _returned = 0;  // of the way back from behind an end
    bool _isReturning = false;
};

// Moves its content by touch along one axis. Clipped to its size unless the clip is taken off.
class ScrollView : public Container {
public:
    ScrollView(Size size, Axis axis, Ref<Container> content = make<Container>());
    void init() override;

    Container& content() { return *_content; }
    void measure();           // anew, after the content has changed
    void lineUp(double gap);  // places what the content holds one behind the other, and measures
    void setElastic(bool isElastic) { _isElastic = isElastic; }

    // Points from the start of the content. A position past an end is held there.
    double scrollPosition() const { return _position; }
    void scrollTo(double position);
    void scrollTo(double position, Ms duration);

    // From the start of a drag until the content rests; also while a press holds what was gliding. Taps on the content
    // do not count meanwhile.
    bool isScrolling() const { return _motion > Motion::pressed; }

    Signal<> sigPressed;
    Signal<> sigStarted;
    Signal<> sigScrolled;  // each step
    Signal<> sigFinished;  // it rests again

    Rect localBounds() const override { return {0, 0, _size.width, _size.height}; }
    Node* hit(Point local) override;  // gaps in the content can be dragged too

protected:
    const Size& size() const { return _size; }
    virtual double contentLength() const;

private:
    enum class Motion { resting, pressed, held, dragging, gliding };
    struct Sample {
        double finger;
        Ms time;
    };

    void follow(TouchEvent& event);
    void press(const Touch& touch);
    void drag(double finger);
    void release(bool isCancelled);
    void glide(double speed);
    void stop();
    void rest();
    void show(double position);
    void sample(double finger);
    double speed();
    double along(Point point) const { return _axis == Axis::x ? point.x : point.y; }

    const Size _size;
    const Axis _axis;
    Ref<Container> _content;
    bool _isElastic = true;
    double _end = 0, _position = 0;
    Motion _motion = Motion::resting;

    int _finger = 0;
    double _pressedAt = 0, _grip = 0;  // where the finger went down, and what position 0 lies under
    std::vector<Sample> _samples;      // of the last moments
    std::optional<Glide> _glide;
    Id _frames = 0;
    Ref<Tween> _tween;
};

}  // namespace rt
