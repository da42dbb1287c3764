#include "services/native/NativeExtension.hpp"

#include "runtime/object/Log.hpp"

namespace kelo {

void NativeExtension::trace(const std::string& line) {
    rt::printLine("DEBUG", "NativeExtension", line);
}

NativeExtension::NativeExtension(std::string_view id, std::string_view type)
    : _context(rt::NativeContext::create(id, type)) {
    if (!_context) trace("Failed to create extension context " + std::string(type) + ".");
}

void NativeExtension::init() {
    if (_context) _context->events.add(rt::StatusEvent::STATUS, this, &NativeExtension::hear);
}

Value NativeExtension::call(std::string_view function, std::vector<Value> arguments) const {
    if (_isVerbose) trace("Calling:: " + std::string(function));
    return _context ? _context->call(function, std::move(arguments)) : Value();
}

bool NativeExtension::isTrue(std::string_view function, std::vector<Value> arguments) const {
    return call(function, std::move(arguments)) == Value(true);
}

void NativeExtension::hear(rt::StatusEvent& status) {
    Ref<rt::Event> event = eventOf(status);
    // The code is left out, since it may be an access token.
    if (!event) return trace("Null evt here " + status.level);
    if (_isVerbose) trace("Original EVENT :: L[" + status.level + "]");
    event->target = this;
    events.dispatch(*event);
}

std::string_view withoutFamily(std::string_view word, std::string_view family) {
    return word.starts_with(family) ? word.substr(family.size()) : std::string_view();
}

}  // namespace kelo
