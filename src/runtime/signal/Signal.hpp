#pragma once
#include "runtime/signal/Hub.hpp"

namespace rt {

// Typed news of an Object, a public field named sig... A dispatch has reached everybody when it returns. Who is
// added meanwhile waits for the next one; who is removed meanwhile is not called any more.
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

    // The loop and the stage guard each call by itself.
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

// A function handed to somebody else, with its owner: silent once the owner has closed.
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

// Something lasts for as long as anybody keeps a Ref to its Hold. Then sigOver says that it has ended.
struct Hold final : Object {
    Signal<> sigOver;

protected:
    void onClose() override { sigOver.dispatch(); }
};

}  // namespace rt
