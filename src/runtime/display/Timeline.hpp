#pragma once
#include <vector>

#include "runtime/display/Tween.hpp"

namespace rt {

// Plays tweens, function calls and other timelines, each at its own time. An animation in a timeline follows the
// timeline and no longer plays by itself. A new timeline is paused: fill it, then call play().
class Timeline : public Animation {
public:
    explicit Timeline(Object& target) : Animation(target) {}

    void insert(Ms at, Animation& animation);
    void append(Animation& animation, Ms gap = {});  // after everything else has ended
    template <class T, class F>
    void insert(Ms at, T* owner, F function) {
        insert(at, *call(owner, std::move(function)));
    }
    template <class T, class F>
    void append(T* owner, F function, Ms gap = {}) {
        append(*call(owner, std::move(function)), gap);
    }
    void clear();  // removes everything and goes back to the start, without sigDone

    void play() override;  // dispatches sigDone at once when nothing is left to play
    Ms length() const override;

private:
    struct Item {
        Ms at;
        Ref<Animation> animation;
    };

    template <class T, class F>
    static Ref<Timeline> call(T* owner, F function) {  // an empty timeline, which ends at once
        auto moment = make<Timeline>(*owner);
        moment->sigDone.add(owner, std::move(function));
        return moment;
    }
    bool show(Ms time) override;
    void onClose() override;

    std::vector<Item> _items;  // sorted by time
};

}  // namespace rt
