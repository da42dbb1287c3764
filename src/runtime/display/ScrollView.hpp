#pragma once
#include <optional>
#include <vector>

#include "runtime/display/Touch.hpp"
#include "runtime/display/Tween.hpp"

namespace rt {

enum class Axis { x, y };

// The movement of scrolled content after the finger has left it. It slows down, and it comes back from beyond an end.
// The ends are at the positions 0 and `end`.
class Glide {
public:
    Glide(double position, double speed, double end);  // the finger's speed towards `end`, in points a second

    double position() const { return _position; }
    bool isResting() const { return !_isReturning && std::abs(_speed) < SLOWEST; }
    bool isCreeping() const;  // so slowly that the player can tap something in it
    void step(Ms elapsed, double end, bool isElastic);

private:
    static constexpr double SLOWEST = 20;
    void startReturn(double border, double speed);

    double _position, _speed;
    double _border = 0, _overshoot = 0, _returned = 0;  // for the way back from beyond an end
    bool _isReturning = false;
};

// A view whose content the player can scroll along one axis. The content is clipped to the size of the view, until
// somebody removes the clip.
class ScrollView : public Container {
public:
    ScrollView(Size size, Axis axis, Ref<Container> content = make<Container>());
    void init() override;

    Container& content() { return *_content; }
    void measure();           // call this when the content has changed
    void lineUp(double gap);  // places the children of the content one after the other, and measures
    void setElastic(bool isElastic) { _isElastic = isElastic; }

    // In points from the start of the content. scrollTo() doesn't go beyond the ends.
    double scrollPosition() const { return _position; }
    void scrollTo(double position);
    void scrollTo(double position, Ms duration);

    // True from the start of a drag until the content rests, and also while a finger stops gliding content. The
    // content gets no taps during this time, except one that stops it while it only creeps.
    bool isScrolling() const { return _motion > Motion::pressed; }

    Signal<> sigPressed;
    Signal<> sigStarted;
    Signal<> sigScrolled;  // the position has changed
    Signal<> sigFinished;  // the content rests again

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
    double _pressedAt = 0, _grip = 0;  // the finger's place at the press, and for position 0
    std::vector<Sample> _samples;      // where the finger was in the last moments
    std::optional<Glide> _glide;
    Id _frames = 0;
    Ref<Tween> _tween;
};

}  // namespace rt
