/*
 * Routes calls from the app to named native functions and brings their late results back as
 * events. Each NativeHalf enters itself in a shared list, where both the creation of a context and
 * the delivery of a status look up an extension by name. A call returns its value at once, while a
 * status is posted to the loop and reaches a NativeContext through the half's signal, which turns
 * it into a StatusEvent.
 */
#include "runtime/native/NativeContext.hpp"

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/record/Types.hpp"

namespace rt {

namespace {

std::vector<NativeHalf*> s_halves;

NativeHalf* find(std::string_view extension) {
    // A half made later hides an earlier one of the same name; once the later one closes, the
    // earlier one is found again.
    for (auto half = s_halves.rbegin(); half != s_halves.rend(); ++half)  // the latest one counts
        if ((*half)->extension == extension && !(*half)->closed()) return *half;
    return nullptr;
}

}  // namespace

// ---- NativeHalf

NativeHalf::NativeHalf(std::string_view extension) : extension(extension) {
    s_halves.push_back(this);
}

NativeHalf::~NativeHalf() {
    std::erase(s_halves, this);
}

void NativeHalf::answer(std::string_view function, Value value, std::vector<Status> statuses) {
    on(function, [this, value, statuses](const Value&) {
        // These are posted, not dispatched here, so the caller has the value before the first
        // status arrives.
        for (const Status& each : statuses) report(extension, each);
        return value;
    });
}

Value NativeHalf::call(std::string_view function, const Value& arguments) {
    // Sent before the lookup, so listeners also hear of calls to functions that nobody has set.
    sigCalled.dispatch(std::string(function), arguments);
    auto found = _functions.find(function);
    if (found != _functions.end()) return found->second(arguments);
    log(Level::warning, "Native", std::string(extension) + " has no function " + std::string(function));
    return {};
}

void NativeHalf::report(std::string_view extension, Status status) {
    // The name is captured as a view, so it must refer to text that outlives the posted task.
    loop().post([extension, status = std::move(status)] {  // the half may have closed since
        if (NativeHalf* half = find(extension)) half->sigStatus.dispatch(status);
    });
}

// ---- NativeContext

Ref<NativeContext> NativeContext::create(std::string_view extension, std::string_view type) {
    NativeHalf* half = find(extension);
    if (!half || !half->offers(type)) return {};
    return make<NativeContext>(Ref<NativeHalf>(half));
}

void NativeContext::init() {
    _half->sigStatus.add(this, [this](const NativeHalf::Status& status) {
        auto event = make<StatusEvent>(status.level, status.code);
        event->target = this;
        events.dispatch(*event);
    });
}

Value NativeContext::call(std::string_view function, std::vector<Value> arguments) {
    return _half->call(function, Value::list(std::move(arguments)));
}

Value memberOf(const Value& record, std::string_view name) {
    if (!record.object()) return record[name];
    const Object& object = *record.object();
    // An object is read through its registered type; an unregistered type or an unknown name gives
    // an empty Value.
    const Type* type = types().find(typeid(object));
    return type && type->find(name) ? type->get(object, name) : Value();
}

}  // namespace rt
