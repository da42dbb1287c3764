#pragma once
#include "runtime/core/Notification.hpp"
#include "runtime/signal/Signal.hpp"

namespace rt {

class Core;

// The base class of commands, proxies, mediators and services: they belong to a core and send notifications through
// it. core() and send() work from run() and onRegister() on, but not in constructors and init().
class Notifier : public Object {
public:
    ~Notifier() override;
    Core& core() const;

protected:
    explicit Notifier(Lives lives = Lives::whileHeld);
    void send(const Notification& notification) const;
    template <class B>
    void send(const Note<B>& note, std::type_identity_t<B> body) const {
        send(Notification(note, std::move(body)));
    }

private:
    friend class Core;
    friend class Command;
    Ref<Core> _core;
};

}  // namespace rt
