#pragma once
#include <vector>

#include "runtime/display/Tween.hpp"

namespace rt {

// Tweens, calls and other timelines, each at its time. What it holds follows its time and no longer plays by itself.
// Made resting: fill it, then play it.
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
    void clear();  // stops, reports nothing and starts anew

    void play() override;  // when nothing is left to play, it reports sigDone at once
    Ms length() const override;

private:
    struct Item {
        Ms at;
        Ref<Animation> animation;
    };

    template <class T, class F>
    static Ref<Timeline> call(T* owner, F function) {  // an empty timeline is over at once
        auto moment = make<Timeline>(*owner);
        moment->sigDone.add(owner, std::move(function));
        return moment;
    }
    bool show(Ms time) override;
    void onClose() override;

    std::vector<Item> _items;  // by time
};

}  // namespace rt
