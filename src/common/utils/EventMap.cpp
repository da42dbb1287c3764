#include "common/utils/EventMap.hpp"

namespace kelo {

void EventMap::keep(const rt::Events& dispatcher, std::string_view type, rt::Id id) {
    for (const Mapping& mapping : _mappings)
        if (mapping.id == id)
            rt::fail(0, "Event " + std::string(type) + " is already mapped to the supplied callback.");
    _mappings.push_back({&dispatcher, id});
}

void EventMap::removeAllOf(const rt::Events& dispatcher) {
    std::erase_if(_mappings, [&](const Mapping& mapping) {
        if (mapping.dispatcher != &dispatcher) return false;
        _owner->end(mapping.id);
        return true;
    });
}

void EventMap::removeAll() {
    for (const Mapping& mapping : std::exchange(_mappings, {})) _owner->end(mapping.id);
}

}  // namespace kelo
