#pragma once
#include <memory>
#include <string>
#include <vector>

#include "runtime/signal/Hub.hpp"

namespace rt {

// An event whose type is a text. Listeners with a higher priority are called first. Each of them may stop the event,
// or prevent what the sender would do next by default.
struct Event : Object {
    explicit Event(std::string type) : type(std::move(type)) {}

    void stop() { _stopped = true; }  // no later listener is called
    void preventDefault() { _prevented = true; }
    bool stopped() const { return _stopped; }
    bool prevented() const { return _prevented; }

    std::string type;
    Object* target = nullptr;

private:
    bool _stopped = false, _prevented = false;
};

class Events {
public:
    template <class O, class T, class E>
    Id add(std::string_view type, O* owner, void (T::*function)(E&), int priority = 0) {
        return hub(type).add(new Heard<T, E>(owner, function), -double(priority));
    }
    template <class O, class T, class E>
    void remove(std::string_view type, O* owner, void (T::*function)(E&)) {
        hub(type).remove(owner, Identity::of(function));
    }
    bool dispatch(Event& event);  // false when the default was prevented

private:
    template <class T, class E>
    class Heard final : public Call<Event&> {
    public:
        Heard(T* owner, void (T::*function)(E&))
            : Call<Event&>(owner, Identity::of(function)), _function(function) {}
        void call(Event& event) override { (static_cast<T*>(_owner)->*_function)(dynamic_cast<E&>(event)); }

    private:
        void (T::*_function)(E&);
    };
    struct Type {
        std::string name;
        Hub hub;
    };
    Hub& hub(std::string_view type);

    std::vector<std::unique_ptr<Type>> _types;  // so few that a linear search is fastest
};

}  // namespace rt
