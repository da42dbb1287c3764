#pragma once
#include <cstring>
#include <limits>
#include <type_traits>

#include "runtime/object/Object.hpp"

// The common base of signals, events, timers and notifications: an ordered list of registered callbacks. Callbacks may
// add and remove registrations while the list is being called.

namespace rt {

// Identifies a member function, so that the same function of the same object is registered only once. Closures have no
// identity and can be registered any number of times.
struct Identity {
    const void* type = nullptr;
    char bytes[16] = {};

    template <class F>
    static Identity of([[maybe_unused]] const F& function) {
        Identity identity;
        if constexpr (std::is_member_function_pointer_v<F>) {
            static_assert(sizeof function <= sizeof identity.bytes);
            identity.type = &s_type<F>;
            std::memcpy(identity.bytes, &function, sizeof function);
        }
        return identity;
    }
    explicit operator bool() const { return type; }
    bool operator==(const Identity& other) const {
        return type == other.type && !std::memcmp(bytes, other.bytes, sizeof bytes);
    }

private:
    template <class F>
    static constexpr char s_type = 0;
};

// One registration. It ends when its owner closes, when its hub is destroyed, or by Object::end(id).
class Link {
public:
    virtual ~Link() = default;
    Link(const Link&) = delete;
    const Object* owner() const { return _owner; }  // none once it has ended

protected:
    explicit Link(Object* owner, Identity identity = {});

    Object* _owner;  // null once the registration has ended

private:
    friend class Hub;
    friend class Object;
    void end();

    Hub* _hub = nullptr;
    Link *_next = nullptr, *_previous = nullptr;            // in the hub's list
    Link *_nextOwned = nullptr, *_previousOwned = nullptr;  // in the owner's list
    Id _id = 0;
    Identity _identity;
    double _order = 0;   // a timer's due time in ms, a frame's number, or a negative priority
    double _period = 0;  // of a repeating timer, in ms
    bool _once = false, _called = false;
};

class Hub {
public:
    static constexpr double LAST = std::numeric_limits<double>::infinity();

    Hub() = default;
    Hub(const Hub&) = delete;
    ~Hub();

    Id add(Link*, double order = 0);   // behind those of equal order; returns 0 if the owner has closed
    Id once(Link*, double order = 0);  // ends after its first call
    Id repeat(Link*, double first, double period);
    void remove(const Object* owner, const Identity&);
    void removeAll();
    bool empty() const { return !_first; }
    double firstOrder() const;  // LAST when the hub is empty

    // Iterates over the registrations to call them. It skips those that were added after it began and those that have
    // ended. Until the next one is fetched, the running code counts as the module's that owns the callback.
    class Walk {
    public:
        explicit Walk(Hub& hub);
        ~Walk();
        Walk(const Walk&) = delete;
        Link* next(double upTo = LAST);

    private:
        void finish();

        Inside _module;
        Hub& _hub;
        Link* _at = nullptr;
        Link* _following;
        Object* _waiting = nullptr;  // the owner being called, when its registrations keep it alive
        Id _newest;
        double _upTo = 0;
    };

private:
    friend class Link;
    void place(Link*);
    void unlink(Link*);
    void leave();

    Link *_first = nullptr, *_last = nullptr;
    int _walks = 0;
    bool _hasEnded = false;  // registrations have ended during a walk; the outermost walk frees them
};

// A registration whose callback takes arguments.
template <class... A>
struct Call : Link {
    using Link::Link;
    virtual void call(const A&... arguments) = 0;
};

// Calls a member function or a closure of the owner, which takes either all arguments or none.
template <class T, class F, class... A>
class Bound final : public Call<A...> {
public:
    Bound(T* owner, F function, Identity identity)
        : Call<A...>(owner, identity), _function(std::move(function)) {}

    void call(const A&... arguments) override {
        if constexpr (std::is_member_function_pointer_v<F>) {
            T* owner = static_cast<T*>(this->_owner);
            if constexpr (requires { (owner->*_function)(arguments...); })
                (owner->*_function)(arguments...);
            else
                (owner->*_function)();
        } else if constexpr (requires { _function(arguments...); }) {
            _function(arguments...);
        } else {
            _function();
        }
    }

private:
    F _function;
};

}  // namespace rt
