#pragma once
#include <cstdint>
#include <type_traits>
#include <utility>

#include "runtime/object/Error.hpp"

// An object lives as long as there is a Ref to it. When the last Ref goes, the object is closed at once: its
// registrations end, so no signal or timer calls it any more. Its memory is freed only after the current callback of
// the loop, so a callback may drop the last Ref to its own object or to the sender of the signal that called it.

namespace rt {

using Id = std::uint64_t;  // number of a registration, never used twice; 0 = none

class Hub;
class Link;
class Module;
template <class T>
class Ref;

// What keeps an object alive: only the Refs to it (whileHeld), or also its own registrations with signals and timers
// (whileWaiting), as for commands, services and loads.
enum class Lives { whileHeld, whileWaiting };

// The base class of everything that is held by a Ref or has callbacks. Objects are created by make<T>() only.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    virtual void init() {}  // called by make() after the constructor; may use virtual functions
    void close();           // ends all registrations and refuses new ones; a second call does nothing
    void end(Id registration);
    bool closed() const { return _closed; }
    Module* home() const { return _home; }  // the slot module that created this object; null: the app did

    static void freeClosed();           // called by the loop between callbacks
    static void closeAllOf(Module&);    // closes what the module has created
    static void start(Object& object);  // called by make()

    template <class F>
    static void each(F visit) {
        for (Object* object = s_all; object;) visit(*std::exchange(object, object->_next));
    }

protected:
    explicit Object(Lives lives = Lives::whileHeld);

    virtual void onClose() {}      // clean up here, not in the destructor
    void endAll() { endLinks(); }  // ends all registrations, but allows new ones

private:
    friend class Hub;
    friend class Link;
    template <class>
    friend class Ref;

    void hold() { ++_references; }
    void drop() {
        if (--_references == 0) lastReferenceGone();
    }
    void lastReferenceGone();
    void endLinks();

    static Object* s_all;

    Object* _next;
    Object* _previous = nullptr;
    Object* _nextToFree = nullptr;
    Link* _links = nullptr;
    Module* _home;
    std::uint32_t _references = 1;  // the one that make() returns
    Lives _lives;
    bool _made = false, _closed = false, _toBeFreed = false;
};

// While an Inside exists, the running code counts as that module's, or as the app's when `module` is null. New objects
// belong to the module, and an exception that leaves the scope is blamed on it.
class Inside {
public:
    explicit Inside(Module* module);
    ~Inside();
    Inside(const Inside&) = delete;

    static Module* current();
    static Module* takeFault();  // the module to blame for the last exception, or null; forgets it

private:
    friend class Hub;
    static void enter(Module* module);

    Module* _outer;
};

template <class U, class T>
concept PointsTo = std::is_convertible_v<U*, T*>;

// A counted reference to an Object, or null. T may be an interface that the object's class implements, or a class that
// is only declared so far. The operators -> and * throw when the reference is null.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    explicit Ref(T* pointer) : _pointer(pointer), _object(objectOf(pointer)) {
        if (_object) _object->hold();
    }
    Ref(const Ref& other) : _pointer(other._pointer), _object(other._object) {
        if (_object) _object->hold();
    }
    Ref(Ref&& other) noexcept
        : _pointer(std::exchange(other._pointer, nullptr)), _object(std::exchange(other._object, nullptr)) {}
    template <PointsTo<T> U>
    Ref(const Ref<U>& other) : _pointer(other._pointer), _object(other._object) {
        if (_object) _object->hold();
    }
    template <PointsTo<T> U>
    Ref(Ref<U>&& other) noexcept
        : _pointer(std::exchange(other._pointer, nullptr)), _object(std::exchange(other._object, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(_pointer, other._pointer);
        std::swap(_object, other._object);
        return *this;
    }
    ~Ref() {
        if (_object) _object->drop();
    }

    static Ref adopt(T* made) {  // takes over the reference that a new object is born with
        Ref ref;
        ref._pointer = made;
        ref._object = objectOf(made);
        return ref;
    }

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!_pointer) failNull();
        return *_pointer;
    }
    T* get() const { return _pointer; }
    explicit operator bool() const { return _pointer; }

    template <class U>
    Ref<U> as() const {  // null when the object is no U
        return Ref<U>(dynamic_cast<U*>(_pointer));
    }
    template <class U>
    bool operator==(const Ref<U>& other) const {
        return _pointer == other.get();
    }
    bool operator==(const T* pointer) const { return _pointer == pointer; }

private:
    template <class>
    friend class Ref;

    static Object* objectOf(T* pointer) {
        if constexpr (std::is_base_of_v<Object, T>)
            return const_cast<std::remove_const_t<T>*>(pointer);
        else
            return dynamic_cast<Object*>(pointer);
    }

    T* _pointer = nullptr;
    Object* _object = nullptr;
};

template <class T, class... Arguments>
Ref<T> make(Arguments&&... arguments) {
    Ref<T> ref = Ref<T>::adopt(new T(std::forward<Arguments>(arguments)...));
    Object::start(*ref);
    return ref;
}

}  // namespace rt
