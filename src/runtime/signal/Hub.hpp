#pragma once
#include <cstring>
#include <limits>
#include <type_traits>

#include "runtime/object/Object.hpp"

// What signals, events, timers and notifications have in common: an ordered list of registrations that may change
// while it is being called through.

namespace rt {

// Tells member functions apart, so that the same one of the same object is registered once. Closures have none.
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

// One registration: ends with its owner, with its hub, or by its number.
class Link {
public:
    virtual ~Link() = default;
    Link(const Link&) = delete;
    const Object* owner() const { return _owner; }  // none once it has ended

protected:
    explicit Link(Object* owner, Identity identity = {});

    Object* _owner;

private:
    friend class Hub;
    friend class Object;
    void end();

    Hub* _hub = nullptr;
    Link *_next = nullptr, *_previous = nullptr;            // in the hub
    Link *_nextOwned = nullptr, *_previousOwned = nullptr;  // of the owner
    Id _id = 0;
    Identity _identity;
    double _order = 0;
    double _period = 0;  // of a repeating timer
    bool _once = false, _called = false;
};

class Hub {
public:
    static constexpr double LAST = std::numeric_limits<double>::infinity();

    Hub() = default;
    Hub(const Hub&) = delete;
    ~Hub();

    Id add(Link*, double order = 0);   // behind those of the same order; 0 when the owner has closed
    Id once(Link*, double order = 0);  // ends when it has been called
    Id repeat(Link*, double first, double period);
    void remove(const Object* owner, const Identity&);
    void removeAll();
    bool empty() const { return !_first; }
    double firstOrder() const;  // LAST when there is none

    // Visits the registrations that were there when it began and are still alive, each as code of its owner's module.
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
        Object* _waiting = nullptr;  // held while it is called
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
    bool _hasEnded = false;  // registrations that are freed after the last walk
};

// A registration that is called with arguments.
template <class... A>
struct Call : Link {
    using Link::Link;
    virtual void call(const A&... arguments) = 0;
};

// A member function or a closure of an owner; either may leave out the arguments.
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
