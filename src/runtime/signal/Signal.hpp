#pragma once
#include "runtime/signal/Hub.hpp"

namespace rt {

// A signal with typed arguments: a public field of an Object, named sig... All listeners have been called when
// dispatch() returns. A listener that is added during a dispatch is called from the next one on; a listener that is
// removed during a dispatch is not called any more. A closure that uses `this` must have `this` as its owner
// (tools/check-callbacks), or it could be called when `this` is gone.
template <class... A>
class Signal {
public:
    template <class T, class F>
    Id add(T* owner, F function) {
        return _hub.add(link(owner, std::move(function)));
    }
    template <class T, class F>
    Id once(T* owner, F function) {
        return _hub.once(link(owner, std::move(function)));
    }
    template <class T, class F>
    void remove(T* owner, F function) {
        _hub.remove(owner, Identity::of(function));
    }
    void removeAll() { _hub.removeAll(); }
    bool empty() const { return _hub.empty(); }

    void dispatch(const A&... arguments) {
        if (!_hub.empty()) dispatchBy([](auto&& call) { call(); }, arguments...);
    }

    // Hands each call to `guard`. The loop and the stage use this to catch the errors of each listener separately.
    template <class Guard>
    void dispatchBy(Guard guard, const A&... arguments) {
        for (Hub::Walk walk(_hub); Link* link = walk.next();)
            guard([&] { static_cast<Call<A...>*>(link)->call(arguments...); });
    }

private:
    template <class T, class F>
    static Link* link(T* owner, F function) {
        Identity identity = Identity::of(function);
        return new Bound<T, F, A...>(owner, std::move(function), identity);
    }

    Hub _hub;
};

// A function to hand to somebody else, together with its owner. Calling it does nothing once the owner has closed.
template <class... A>
class Callback {
public:
    Callback() = default;
    template <class T, class F>
    Callback(T* owner, F function) : _sender(make<Sender>()) {
        _sender->sigCalled.add(owner, std::move(function));
    }

    void operator()(const A&... arguments) const {
        if (Ref<Sender> sender = _sender) sender->sigCalled.dispatch(arguments...);
    }
    explicit operator bool() const { return bool(_sender); }

private:
    struct Sender : Object {
        Signal<A...> sigCalled;
    };
    Ref<Sender> _sender;
};

// Keeps something waiting for as long as anybody has a Ref to the Hold. When the last Ref goes, sigOver is dispatched.
struct Hold final : Object {
    Signal<> sigOver;

protected:
    void onClose() override { sigOver.dispatch(); }
};

}  // namespace rt
