#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "runtime/core/Notifier.hpp"

// Commands, by how they end:
//   Simple<B>   when run(B) returns
//   Async<B>    at complete()
//   Macro       when its last step has returned; it waits for none
//   AsyncMacro  when its last step has ended; a step that never completes halts it, and flows use that on purpose
//   Group       when all steps, started in one pass, have ended
// A command lives while it runs or waits. A step that throws ends its macro; the error goes to whoever started it.

namespace rt {

class Command : public Notifier {
public:
    struct Maker {  // makes one for each run
        Command* (*make)(const void* arguments) = nullptr;
        std::shared_ptr<const void> arguments;  // none: it takes none
    };
    template <class C, class... A>
    static Maker maker(A... arguments) {
        static_assert(std::is_constructible_v<C, const A&...>,
                      "no public constructor of the command takes these arguments");
        if constexpr (sizeof...(A) == 0) {
            return {[](const void*) -> Command* { return new C; }, {}};
        } else {
            auto make = [... each = std::move(arguments)]() -> Command* { return new C(each...); };
            return {[](const void* kept) { return (*static_cast<const decltype(make)*>(kept))(); },
                    std::make_shared<decltype(make)>(std::move(make))};
        }
    }
    ~Command() override;

protected:
    Command();
    virtual void execute(const Notification&) = 0;
    virtual bool pending() const { return false; }  // it will call stepEnded() of its parent
    virtual void stepEnded() {}
    bool startStep(const Maker&, const Notification&);  // true: it has ended

    Ref<Command> _parent;  // whoever waits holds what waits for it

private:
    friend class Core;
    friend class Asynchronous;
    static Ref<Command> made(Maker, Core&);  // a copy: its note may be bound anew meanwhile
};

class Asynchronous : public Command {
protected:
    void complete();  // also ends its registrations; what shall go on is started after it
    bool pending() const override { return !_completed; }

private:
    bool _completed = false;
};

template <class Shape, class B>
class Typed : public Shape {
public:
    using Body = B;

protected:
    virtual void run(B body) = 0;

private:
    void execute(const Notification& notification) final { run(notification.read<B>()); }
};

template <class Shape>
class Typed<Shape, void> : public Shape {
public:
    using Body = void;

protected:
    virtual void run() = 0;

private:
    void execute(const Notification&) final { run(); }
};

template <class Shape>
class Typed<Shape, Notification> : public Shape {
public:
    using Body = Notification;

protected:
    virtual void run(const Notification&) = 0;

private:
    void execute(const Notification& notification) final { run(notification); }
};

template <class B = void>
using Simple = Typed<Command, B>;
template <class B = void>
using Async = Typed<Asynchronous, B>;

template <class Shape>
class Stepwise : public Shape {  // an init() fills it: steps<StepA, StepB>(), step<StepC>(its arguments)
public:
    using Body = Notification;

protected:
    template <class... C>
    void steps() {
        (step<C>(), ...);
    }
    template <class C, class... A>
    void step(A... arguments) {
        _steps.push_back(Command::maker<C>(std::move(arguments)...));
    }
    std::vector<Command::Maker> _steps;
};

class Macro : public Stepwise<Command> {
    void execute(const Notification&) override;
};

class AsyncMacro : public Stepwise<Asynchronous> {
    void execute(const Notification&) override;
    void stepEnded() override;

    std::optional<Notification> _notification;
    std::size_t _next = 0;
};

class Group : public Stepwise<Asynchronous> {
    void execute(const Notification&) override;
    void stepEnded() override;

    std::size_t _left = 0;
};

}  // namespace rt
