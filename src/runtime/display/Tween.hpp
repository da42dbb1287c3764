#pragma once
#include <string>
#include <variant>
#include <vector>

#include "runtime/display/Ease.hpp"
#include "runtime/display/Node.hpp"

// Animations over time. They advance with the loop's frames, also while the stage is stopped.

namespace rt {

class Text;

// The base class of everything that a Timeline can play. An animation is closed together with its target. While it
// plays, nobody needs to keep a Ref to it.
class Animation : public Object {
public:
    void init() override;

    virtual void play();  // starts or continues with the next frame
    void pause();
    void complete();                // shows its end at once; not for one that repeats without end
    virtual Ms length() const = 0;  // from the first play() to the end

    Signal<> sigDone;

protected:
    enum class State { resting, running, ended };

    explicit Animation(Object& target) : Object(Lives::whileWaiting), _target(target) {}
    void onClose() override;
    void rewind(Ms time);
    void finish();  // without sigDone
    Ms time() const { return _time; }

    // Tolerates rounding errors. Otherwise an animation could start before the one in front of it has ended.
    static bool isReached(Ms moment, Ms now) { return now + 1e-6_ms >= moment; }

    // Shows the state at this time since the start. Returns true when it is the final state.
    virtual bool show(Ms time) = 0;

    Object& _target;
    State _state = State::resting;

private:
    friend class Timeline;
    class Tie;
    void advance(Ms time);

    Hub _life;  // has one registration, which closes this with the target
    Id _frames = 0;
    Ms _time{}, _started{};
};

// Moves properties of a node, or numbers of any object, to their end values. When a tween starts, it takes over its
// properties from other running tweens of the same target. A tween that has lost all of them ends without sigDone.
class Tween : public Animation {
public:
    Tween(Object& target, Ms duration);
    void init() override;

    // Moves a property of a node from the value that it has when the delay is over.
    Tween& to(Prop prop, double end);
    // Sets the property to `start` at once, and moves it to its present value or to the one given by to().
    Tween& from(Prop prop, double start);
    // Moves any other number: `show` gets each value. The key identifies the number, as Prop does for a node.
    template <class T, class F>
    Tween& value(std::string key, double from, double to, T* owner, F show) {
        return add({std::move(key), from, to, Callback<double>(owner, std::move(show)), Start::given});
    }
    // Moves a node on a curve through `middle` to `end`, and rotates it in the direction of its way.
    Tween& through(Point middle, Point end);

    Tween& duration(Ms duration);  // of one run
    Tween& delay(Ms delay);
    Tween& ease(Ease ease);
    Tween& repeat(int times, Ms pause = {});  // in addition to the first run; -1: forever
    Tween& yoyo(bool on = true);              // every second run goes back

    void restart(bool withDelay = false);  // from the start values of its first run
    double progress() const;               // of the current run, 0 to 1
    Ms length() const override;

    // Nothing in the app or its games calls these yet.
    void forgetStart();            // the next start reads the start values again
    double totalProgress() const;  // of all runs; 0 when they have no end

    static void endAll(const Object& target);  // closes all tweens of the target

    Signal<> sigStart;  // the delay is over
    Signal<> sigUpdate;

private:
    enum class Start { unread, read, given };
    struct Track {
        std::variant<Prop, std::string> what;
        double from, to;
        Callback<double> show;  // empty: a property of the node
        Start start = Start::unread;
        bool taken = false;
    };
    struct Moment {
        double part;  // of the run
        bool isBack, isLast;
    };

    Tween& add(Track track);
    Track& trackOf(Prop prop);
    Moment momentAt(Ms time) const;
    bool show(Ms time) override;
    bool move(Ms time);
    void begin();
    void loseTo(const Tween& newer);
    void onClose() override;

    static Tween* s_first;

    Node* _node;
    std::vector<Track> _tracks;
    Ease _ease = ease::quadOut;
    Ms _duration, _delay{}, _pause{};
    int _repeat = 0;
    bool _yoyo = false, _hasStarted = false;
    Tween *_next = nullptr, *_previous = nullptr;
};

Tween& tween(Object& target, Ms duration);  // creates a tween that plays at once

// Shows the node when it starts and hides it when it has become fully transparent.
Tween& fade(Node& node, double alpha, Ms duration);

// Counts from one number to another in a text. If the text is already counting, that count ends without sigDone.
Tween& count(Text& text, double from, double to, Ms duration, std::function<std::string(double)> format);

}  // namespace rt
