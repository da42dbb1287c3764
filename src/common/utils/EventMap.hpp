#pragma once
#include <string>
#include <vector>

#include "runtime/signal/Events.hpp"

namespace kelo {

// Collects the event listeners that an object adds for one job, so that removeAll() can remove them when the
// job is done. The app itself doesn't use this class: each of its jobs is an object, and the listeners of an
// object end with it.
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
