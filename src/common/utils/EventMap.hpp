#pragma once
#include <string>
#include <vector>

#include "runtime/signal/Events.hpp"

namespace kelo {

// What its owner hears of dispatchers for the time of one job; removeAll() ends it all. The app doesn't use it, since its
// jobs are objects, whose registrations end with them; it is for an owner that outlives the job.
class EventMap {
public:
    explicit EventMap(rt::Object* owner) : _owner(owner) {}

    template <class T, class E>
    void add(rt::Events& dispatcher, std::string_view type, void (T::*function)(E&), int priority = 0) {
        keep(dispatcher, type, dispatcher.add(type, static_cast<T*>(_owner), function, priority));
    }
    void removeAllOf(const rt::Events& dispatcher);
    void removeAll();

private:
    struct Mapping {
        const rt::Events* dispatcher;
        rt::Id id;
    };
    void keep(const rt::Events& dispatcher, std::string_view type, rt::Id id);

    rt::Object* _owner;
    std::vector<Mapping> _mappings;
};

}  // namespace kelo
