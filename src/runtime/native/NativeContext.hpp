#pragma once
#include <functional>
#include <map>
#include <vector>

#include "runtime/signal/Events.hpp"
#include "runtime/signal/Signal.hpp"
#include "runtime/value/Value.hpp"

// The bridge to the device's native extensions. The app calls their functions by name through a NativeContext. The
// NativeHalf on the device's side returns a value at once; a result that takes longer follows as a StatusEvent.

namespace rt {

struct StatusEvent : Event {
    static constexpr std::string_view STATUS = "status";
    StatusEvent(std::string level, std::string code)
        : Event(std::string(STATUS)), level(std::move(level)), code(std::move(code)) {}

    const std::string level, code;  // level: what has happened; code: its data
};

// The device's side of an extension, which exists for the app as long as this object does. on() and answer() set its
// functions one by one, so that a test can imitate any device.
class NativeHalf : public Object {
public:
    struct Status {
        std::string level, code = {};
    };

    explicit NativeHalf(std::string_view extension);  // a constant, since it is not copied
    ~NativeHalf() override;

    template <class F>
    void on(std::string_view function, F work) {  // `work` gets the list of arguments
        if constexpr (std::is_void_v<std::invoke_result_t<F, const Value&>>)
            _functions[std::string(function)] = [work](const Value& arguments) {
                return work(arguments), Value();
            };
        else
            _functions[std::string(function)] = std::move(work);
    }
    // Sets a function that always returns `value` and then reports `statuses`.
    void answer(std::string_view function, Value value = {}, std::vector<Status> statuses = {});

    Value call(std::string_view function, const Value& arguments);
    void status(std::string level, std::string code) const { report(extension, {level, code}); }
    static void report(std::string_view extension, Status status);  // by any thread; arrives on a later turn
    virtual bool offers(std::string_view type) const { return type == extension; }

    const std::string_view extension;
    Signal<std::string, Value> sigCalled;  // for each call: the function and its arguments
    Signal<Status> sigStatus;

private:
    std::map<std::string, std::function<Value(const Value&)>, std::less<>> _functions;
};

class NativeContext : public Object {
public:
    // Null when the device has no such extension.
    static Ref<NativeContext> create(std::string_view extension, std::string_view type);

    explicit NativeContext(Ref<NativeHalf> half) : _half(std::move(half)) {}
    void init() override;
    Value call(std::string_view function, std::vector<Value> arguments = {});

    Events events;  // StatusEvents, and events of the app's wrapper class

protected:
    void onClose() override { _half = nullptr; }

private:
    Ref<NativeHalf> _half;
};

// A member of a value that holds a record or a map.
Value memberOf(const Value& record, std::string_view name);

}  // namespace rt
