#include "runtime/signal/Events.hpp"

namespace rt {

Hub& Events::hub(std::string_view type) {
    for (auto& known : _types)
        if (known->name == type) return known->hub;
    return _types.emplace_back(new Type{std::string(type), {}})->hub;
}

bool Events::dispatch(Event& event) {
    for (Hub::Walk walk(hub(event.type)); !event.stopped();) {
        Link* link = walk.next();
        if (!link) break;
        static_cast<Call<Event&>*>(link)->call(event);
    }
    return !event.prevented();
}

}  // namespace rt
