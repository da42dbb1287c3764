#pragma once
#include <string>
#include <variant>
#include <vector>

#include "runtime/display/Ease.hpp"
#include "runtime/display/Node.hpp"

// Movements over time. They advance with the loop's frames, also while the scene is stopped.

namespace rt {

class Text;

// What a timeline can hold. It belongs to its target and ends with it; while it plays nobody else needs to hold it.
class Animation : public Object {
public:
    void init() override;

    virtual void play();  // begins or goes on, from the next frame
    void pause();
    void complete();                // shows its end at once; not for one that repeats without end
    virtual Ms length() const = 0;  // from the first play() to the end

    Signal<> sigDone;

protected:
    enum class State { resting, running, ended };

    explicit Animation(Object& target) : Object(Lives::whileWaiting), _target(target) {}
    void onClose() override;
    void rewind(Ms time);
    void finish();  // without a word
    Ms time() const { return _time; }

    // Times are sums: without some slack what follows another could begin before its end.
    static bool isReached(Ms moment, Ms now) { return now + 1e-6_ms >= moment; }

    // Shows the state at that time since the start; true when it is the last one.
    virtual bool show(Ms time) = 0;

    Object& _target;
    State _state = State::resting;

private:
    friend class Timeline;
    class Tie;
    void advance(Ms time);

    Hub _life;  // one registration of the target
    Id _frames = 0;
    Ms _time{}, _started{};
};

// Leads properties of a node, or numbers of any object, to their end values. Beginning to run, it takes its properties
// from the others that run on the same target; one that has lost all of them ends without sigDone.
class Tween : public Animation {
public:
    Tween(Object& target, Ms duration);
    void init() override;

    // Of a node, from the value that it has when the delay is over.
    Tween& to(Prop prop, double end);
    // Shows the start at once and leads to the value of now, or to that of to().
    Tween& from(Prop prop, double start);
    // Anything else: `show` gets each value. The key stands for the property.
    template <class T, class F>
    Tween& value(std::string key, double from, double to, T* owner, F show) {
        return add({std::move(key), from, to, Callback<double>(owner, std::move(show)), Start::given});
    }
    // Flies a node from its place through one point to another, turned along its way.
    Tween& through(Point middle, Point end);

    Tween& duration(Ms duration);  // of one run
    Tween& delay(Ms delay);
    Tween& ease(Ease ease);
    Tween& repeat(int times, Ms pause = {});  // after the first run; -1: without end
    Tween& yoyo(bool on = true);              // every second run goes back

    void restart(bool withDelay = false);  // from the start values of its first run
    void forgetStart();                    // reads them anew when it next begins
    double progress() const;               // of this run, 0 to 1
    double totalProgress() const;          // of all runs; 0 when they have no end
    Ms length() const override;

    static void endAll(const Object& target);

    Signal<> sigStart;  // the delay is over
    Signal<> sigUpdate;

private:
    enum class Start { unread, read, given };
    struct Track {
        std::variant<Prop, std::string> what;
        double from, to;
        Callback<double> show;  // none: a property of the node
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

Tween& tween(Object& target, Ms duration);  // plays

// Shows the node when it starts and hides it when it has become fully transparent.
Tween& fade(Node& node, double alpha, Ms duration);

// Shows the numbers on the way from one to another. A running count of the text ends without a word.
Tween& count(Text& text, double from, double to, Ms duration, std::function<std::string(double)> format);

}  // namespace rt
