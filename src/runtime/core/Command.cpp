#include "runtime/core/Command.hpp"

#include "runtime/core/Core.hpp"

namespace rt {

Command::Command() : Notifier(Lives::whileWaiting) {}
Command::~Command() = default;

Ref<Command> Command::made(Maker maker, Core& core) {
    Ref<Command> command = Ref<Command>::adopt(maker.make(maker.arguments.get()));
    start(*command);
    command->_core = Ref<Core>(&core);
    return command;
}

bool Command::startStep(const Maker& maker, const Notification& notification) {
    Ref<Command> step = made(maker, core());
    const auto hearing = Core::watch(notification, this, step.get());
    step->execute(notification);
    if (!step->pending()) return true;
    step->_parent = Ref<Command>(this);
    return false;
}

void Asynchronous::complete() {
    if (std::exchange(_completed, true)) return;
    endAll();
    if (Ref<Command> parent = std::move(_parent)) parent->stepEnded();
}

void Macro::execute(const Notification& notification) {
    for (const Maker& step : _steps) startStep(step, notification);
}

void AsyncMacro::execute(const Notification& notification) {
    _notification = notification;
    stepEnded();
}

void AsyncMacro::stepEnded() {
    while (_next < _steps.size())
        if (!startStep(_steps[_next++], *_notification)) return;
    complete();
}

void Group::execute(const Notification& notification) {
    if (_steps.empty()) fail(0, "No SubCommands registered!");
    _left = _steps.size() + 1;  // one more, so that the group can't end before all steps have started
    for (const Maker& step : _steps)
        if (startStep(step, notification)) --_left;
    stepEnded();
}

void Group::stepEnded() {
    if (--_left == 0) complete();
}

}  // namespace rt
