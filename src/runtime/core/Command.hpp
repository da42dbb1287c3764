#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "runtime/core/Notifier.hpp"

// The kinds of commands, and when they end:
//   Simple<B>   when run(B) returns
//   Async<B>    when it calls complete()
//   Macro       when it has run its steps in their order; it doesn't wait for asynchronous ones
//   AsyncMacro  when its last step has ended; each step waits for the end of the one before
//   Group       when all its steps have ended; they are started together
// An AsyncMacro stops for good at a step that never completes. Some flows do this on purpose.
// A command lives while it runs or waits for a callback. If a step throws, the steps behind it are skipped, and the
// exception reaches the code that started the step.

namespace rt {

class Command : public Notifier {
public:
    struct Maker {  // creates a new command for each run
        Command* (*make)(const void* arguments) = nullptr;
        std::shared_ptr<const void> arguments;  // of the constructor; null: none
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
    virtual bool pending() const { return false; }  // true: calls its parent's stepEnded() later
    virtual void stepEnded() {}
    bool startStep(const Maker&, const Notification&);  // true: the step has already ended

    Ref<Command> _parent;  // the macro or group that waits for this step, kept alive by it

private:
    friend class Core;
    friend class Asynchronous;
    static Ref<Command> made(Maker, Core&);  // copies the Maker, since the command may replace it
};

class Asynchronous : public Command {
protected:
    void complete();  // also ends all registrations; start what has to go on after this call
    bool pending() const override { return !_completed; }

private:
    bool _completed = false;
};

// Calls run() with the body of the notification, with nothing (void), or with the whole Notification.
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

// A command with steps. Derived classes add them in init(): steps<StepA, StepB>(), step<StepC>(arguments of StepC).
template <class Shape>
class Stepwise : public Shape {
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
