#pragma once
#include <functional>
#include <map>
#include <vector>

#include "runtime/signal/Events.hpp"
#include "runtime/signal/Signal.hpp"
#include "runtime/value/Value.hpp"

// The bridge to the device's extensions. The app holds a context and calls functions by name; the native half answers
// at once and reports later what takes its time.

namespace rt {

struct StatusEvent : Event {
    static constexpr std::string_view STATUS = "status";
    StatusEvent(std::string level, std::string code)
        : Event(std::string(STATUS)), level(std::move(level)), code(std::move(code)) {}

    const std::string level, code;  // what has happened, and its data
};

// The device's side of an extension, which is there while this is. Its functions are a table, so that a test can play
// any device.
class NativeHalf : public Object {
public:
    struct Status {
        std::string level, code = {};
    };

    explicit NativeHalf(std::string_view extension);  // a constant
    ~NativeHalf() override;

    template <class F>
    void on(std::string_view function, F work) {  // gets the list of arguments; replaces an earlier one
        if constexpr (std::is_void_v<std::invoke_result_t<F, const Value&>>)
            _functions[std::string(function)] = [work](const Value& arguments) {
                return work(arguments), Value();
            };
        else
            _functions[std::string(function)] = std::move(work);
    }
    void answer(std::string_view function, Value value = {}, std::vector<Status> statuses = {});

    Value call(std::string_view function, const Value& arguments);
    void status(std::string level, std::string code) const { report(extension, {level, code}); }
    static void report(std::string_view extension,
                       Status status);  // from any thread; arrives on a later turn
    virtual bool offers(std::string_view type) const { return type == extension; }

    const std::string_view extension;
    Signal<std::string, Value> sigCalled;  // each function, with its list of arguments
    Signal<Status> sigStatus;

private:
    std::map<std::string, std::function<Value(const Value&)>, std::less<>> _functions;
};

class NativeContext : public Object {
public:
    // None when the device has no such extension.
    static Ref<NativeContext> create(std::string_view extension, std::string_view type);

    explicit NativeContext(Ref<NativeHalf> half) : _half(std::move(half)) {}
    void init() override;
    Value call(std::string_view function, std::vector<Value> arguments = {});

    Events events;  // status events, and what the app's wrapper makes of them

protected:
    void onClose() override { _half = nullptr; }

private:
    Ref<NativeHalf> _half;
};

// A member of a value record, or of a map in its place.
Value memberOf(const Value& record, std::string_view name);

}  // namespace rt
