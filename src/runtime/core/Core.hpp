#pragma once
#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "runtime/core/Command.hpp"

// A core delivers notifications. send() runs the command that is bound to the notification, then calls the mediators
// that handle it, in the order of their registration. All of them have run when send() returns. If one throws, the
// others are skipped and the sender gets the exception.

namespace rt {

// Holds a part of the app's state, with its rules. Proxies are registered under the constant NAME of their class. A
// subclass that inherits its NAME replaces its base class in the core.
class Proxy : public Notifier {
public:
    Proxy();
    ~Proxy() override;
    virtual void onRegister() {}
    virtual void onRemove() {}
};

// Connects a view with the core.
class Mediator : public Notifier {
public:
    explicit Mediator(std::string name);
    ~Mediator() override;
    const std::string& name() const { return _name; }
    virtual void onRegister() {}
    virtual void onRemove() {}

protected:
    template <class B, class T, class F>
    void on(const Note<B>& note, F T::*function) {  // call it in the constructor; works once registered
        handle(note.name, new Handler<B, T, F>(static_cast<T*>(this), function));
    }

private:
    friend class Core;

    template <class B, class T, class F>
    class Handler final : public Call<Notification> {
    public:
        Handler(T* owner, F T::*function) : Call<Notification>(owner), _function(function) {}
        void call(const Notification& notification) override {
            T* owner = static_cast<T*>(_owner);
            if constexpr (requires { (owner->*_function)(notification); })
                (owner->*_function)(notification);
            else if constexpr (requires { (owner->*_function)(); })
                (owner->*_function)();
            else
                (owner->*_function)(notification.read<B>());
        }

    private:
        F T::*_function;
    };
    void handle(std::string_view name, Link* handler);

    std::string _name;
    std::vector<std::pair<std::string_view, Link*>> _handlers;  // kept until the mediator is registered
};

// The implementation of an interface, fetched by Core::service(). It lives while there is a Ref to it or while it
// waits for a callback.
class Service : public Notifier {
protected:
    Service();
    ~Service() override;
};

class Core : public Object {
public:
    explicit Core(std::string_view key);
    ~Core() override;

    template <class C = Core>
    static C& get(std::string_view key) {  // creates the core on first use
        if (Core* core = find(key)) return dynamic_cast<C&>(*core);
        Ref<C> core = make<C>(key);
        keep(core);
        return *core;
    }
    static bool has(std::string_view key) { return find(key); }
    static void remove(std::string_view key);  // closes the core with its commands, mediators and proxies

    void send(const Notification& notification) { deliver(notification, nullptr); }
    template <class B>
    void send(const Note<B>& note, std::type_identity_t<B> body) {
        send(Notification(note, std::move(body)));
    }
    // Each notification creates and runs a new command C with these arguments. A note has one command: a later
    // binding replaces the earlier one.
    template <class C, class B, class... A>
    void bind(const Note<B>& note, A... arguments) {
        using Body = typename C::Body;
        static_assert(std::is_same_v<Body, B> || std::is_void_v<Body> || std::is_same_v<Body, Notification>,
                      "the command expects another body");
        bind(note.name, Command::maker<C>(std::move(arguments)...));
    }
    // Notifications whose names begin like these need no listener. With any other name, the first one that nobody has
    // ever listened to is logged, because the name may be wrong.
    void allowUnheard(std::initializer_list<std::string_view> beginnings);

    template <std::derived_from<Proxy> P>
    void add(const Ref<P>& proxy) {
        addProxy(P::NAME, proxy);
    }
    template <class P>
    P* find() const {
        return dynamic_cast<P*>(findProxy(P::NAME));
    }
    template <class P>
    P& proxy() const {  // throws when there is none
        if (P* proxy = find<P>()) return *proxy;
        missing(P::NAME);
    }
    void removeProxy(std::string_view name);

    void add(const Ref<Mediator>& mediator);  // if the name is taken, only logs an error
    Mediator* mediator(std::string_view name) const;
    void removeMediator(std::string_view name);

    using ServiceMaker = Ref<Object> (*)();
    template <class I>
    void provide(ServiceMaker factory) {  // each call of service() gets a new instance
        provide(typeid(I), {factory, {}});
    }
    template <class I, class S>
    void provide() {
        provide<I>([] { return Ref<Object>(make<S>()); });
    }
    template <class I>
    void provide(const Ref<I>& ready) {  // all calls of service() get this instance
        provide(typeid(I), {nullptr, ready.template as<Object>()});
    }
    template <class I>
    Ref<I> service() {
        return fetch(typeid(I)).template as<I>();
    }

    // Lets a test watch all cores; empty in the app. It is called when a notification is sent (the hearer is null), when
    // a command or mediator hears it (the sender is null), and when a macro, the sender, hands it to a step. What it
    // returns is destroyed when that has ended.
    using Watcher = std::function<std::shared_ptr<void>(const Notification&, const Notifier* sender,
                                                        const Object* hearer)>;
    static Watcher s_watcher;

protected:
    void onClose() override;

private:
    friend class Command;
    friend class Notifier;

    struct Provider {
        ServiceMaker make;
        Ref<Object> ready;
    };

    static std::shared_ptr<void> watch(const Notification& notification, const Notifier* sender,
                                       const Object* hearer) {
        return s_watcher ? s_watcher(notification, sender, hearer) : nullptr;
    }
    static Core* find(std::string_view key);
    static void keep(const Ref<Core>& core);
    [[noreturn]] static void missing(std::string_view name);

    void deliver(const Notification& notification, const Notifier* sender);
    void bind(std::string_view name, Command::Maker);
    void addProxy(std::string_view name, const Ref<Proxy>&);
    Proxy* findProxy(std::string_view name) const;
    void provide(std::type_index, Provider);
    Ref<Object> fetch(const std::type_info&);

    struct Parts;
    std::unique_ptr<Parts> _parts;
};

}  // namespace rt
