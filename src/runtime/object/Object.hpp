#pragma once
#include <cstdint>
#include <type_traits>
#include <utility>

#include "runtime/object/Error.hpp"

// Lifetime. A Ref counts; the last one closes its object at once, which then hears nothing more. The memory goes
// between two callbacks of the loop, so an object may drop itself, its view or the sender that is calling it.

namespace rt {

using Id = std::uint64_t;  // number of a registration, never used twice; 0 = none

class Hub;
class Link;
class Module;
template <class T>
class Ref;

// What keeps an object alive: references alone, or also its own registrations (commands, services, loads).
enum class Lives { whileHeld, whileWaiting };

// Base of everything that listens or is held by a Ref. Made by make<T>() alone.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    virtual void init() {}  // the first virtual call, on the finished object
    void close();           // ends its registrations, for good; harmless when repeated
    void end(Id registration);
    bool closed() const { return _closed; }
    Module* home() const { return _home; }  // the slot module whose code made it; none: the app

    static void freeClosed();           // for the loop, between callbacks
    static void closeAllOf(Module&);    // a module leaves
    static void start(Object& object);  // for make()

    template <class F>
    static void each(F visit) {
        for (Object* object = s_all; object;) visit(*std::exchange(object, object->_next));
    }

protected:
    explicit Object(Lives lives = Lives::whileHeld);

    virtual void onClose() {}      // clean up here, not in the destructor
    void endAll() { endLinks(); }  // ends its registrations, yet it may make new ones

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
    std::uint32_t _references = 1;  // the maker's
    Lives _lives;
    bool _made = false, _closed = false, _toBeFreed = false;
};

// Runs a scope as code of a module, or of the app. An error that leaves it is charged to that module.
class Inside {
public:
    explicit Inside(Module* module);
    ~Inside();
    Inside(const Inside&) = delete;

    static Module* current();
    static Module* takeFault();  // the module that the error now being handled has left, if any

private:
    friend class Hub;
    static void enter(Module* module);

    Module* _outer;
};

template <class U, class T>
concept PointsTo = std::is_convertible_v<U*, T*>;

// A counted reference. T may be an interface, or only declared; -> and * throw when there is nothing.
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

    static Ref adopt(T* made) {  // takes over the maker's reference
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
    Ref<U> as() const {  // none when it is something else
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
