#pragma once
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "runtime/core/Command.hpp"

// Message cores. A send runs the one command bound to the name, then calls the mediators that handle it, in order of
// their registration; when it returns, everybody has run. An error ends the delivery and reaches the sender.

namespace rt {

// State and its rules. Registered under NAME, which a subclass may take over from its base.
class Proxy : public Notifier {
public:
    Proxy();
    ~Proxy() override;
    virtual void onRegister() {}
    virtual void onRemove() {}
};

// Between a view and its core.
class Mediator : public Notifier {
public:
    explicit Mediator(std::string name);
    ~Mediator() override;
    const std::string& name() const { return _name; }
    virtual void onRegister() {}
    virtual void onRemove() {}

protected:
    template <class B, class T, class F>
    void on(const Note<B>& note, F T::*function) {  // in the constructor; heard once registered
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
    std::vector<std::pair<std::string_view, Link*>> _handlers;  // until it is registered
};

// Fetched by its interface; lives while somebody holds it or it waits for something.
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
    static C& get(std::string_view key) {  // makes it on first use
        if (Core* core = find(key)) return dynamic_cast<C&>(*core);
        Ref<C> core = make<C>(key);
        keep(core);
        return *core;
    }
    static bool has(std::string_view key) { return find(key); }
    static void remove(std::string_view key);  // ends its commands, mediators and proxies

    void send(const Notification& notification);
    template <class B>
    void send(const Note<B>& note, std::type_identity_t<B> body) {
        send(Notification(note, std::move(body)));
    }
    // A command is made for each notification, with these arguments. A later binding replaces the earlier.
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
    P& proxy() const {  // a missing one is a fault of code
        if (P* proxy = find<P>()) return *proxy;
        missing(P::NAME);
    }
    void removeProxy(std::string_view name);

    void add(const Ref<Mediator>& mediator);  // refused when the name is taken
    Mediator* mediator(std::string_view name) const;
    void removeMediator(std::string_view name);

    using ServiceMaker = Ref<Object> (*)();
    template <class I>
    void provide(ServiceMaker factory) {  // a new instance for each fetch, which belongs to the fetcher
        provide(typeid(I), {factory, {}});
    }
    template <class I, class S>
    void provide() {
        provide<I>([] { return Ref<Object>(make<S>()); });
    }
    template <class I>
    void provide(const Ref<I>& ready) {  // this one for everybody
        provide(typeid(I), {nullptr, ready.template as<Object>()});
    }
    template <class I>
    Ref<I> service() {
        return fetch(typeid(I)).template as<I>();
    }

protected:
    void onClose() override;

private:
    friend class Notifier;

    struct Provider {
        ServiceMaker make;
        Ref<Object> ready;
    };

    static Core* find(std::string_view key);
    static void keep(const Ref<Core>& core);
    [[noreturn]] static void missing(std::string_view name);

    void bind(std::string_view name, Command::Maker);
    void addProxy(std::string_view name, const Ref<Proxy>&);
    Proxy* findProxy(std::string_view name) const;
    void provide(std::type_index, Provider);
    Ref<Object> fetch(const std::type_info&);

    struct Parts;
    std::unique_ptr<Parts> _parts;
};

}  // namespace rt
