#include "runtime/core/Core.hpp"

#include <unordered_map>

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Log.hpp"

namespace rt {

namespace {

struct TextHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>{}(text); }
};

struct Topic {
    Command::Maker command;
    Hub mediators;
};

std::vector<std::pair<std::string, Ref<Core>>> s_cores;

// Calls onRemove() of a proxy or mediator and closes it. An error in onRemove() is only reported, so that the object
// is closed all the same and the caller can go on with the next one.
template <class T>
void dismiss(const Ref<T>& leaving) {
    try {
        leaving->onRemove();
    } catch (...) { Loop::reportUncaught(); }
    leaving->close();
}

}  // namespace

struct Core::Parts {
    std::string key;
    std::unordered_map<std::string, Topic, TextHash, std::equal_to<>> topics;
    std::vector<std::pair<std::string, Ref<Proxy>>> proxies;
    std::vector<Ref<Mediator>> mediators;
    std::unordered_map<std::type_index, Provider> services;
    std::vector<std::string> unheard;  // beginnings of names, see allowUnheard()
};

// ---- Notification, Notifier and the small ones

void Notification::wrongBody(const std::type_info& expected) const {
    std::string found = body.has_value() ? readableName(body.type().name()) : "null";
    fail(0, "Notification " + std::string(name) + " expected to have a body of type " +
                readableName(expected.name()) + " but was of type " + found);
}

Notifier::Notifier(Lives lives) : Object(lives) {}
Notifier::~Notifier() = default;

Core& Notifier::core() const {
    return *_core;
}

void Notifier::send(const Notification& notification) const {
    core().deliver(notification, this);
}

Proxy::Proxy() = default;
Proxy::~Proxy() = default;
Service::Service() : Notifier(Lives::whileWaiting) {}
Service::~Service() = default;
Mediator::Mediator(std::string name) : _name(std::move(name)) {}
Mediator::~Mediator() = default;

void Mediator::handle(std::string_view name, Link* handler) {
    _handlers.emplace_back(name, handler);
}

// ---- Cores by key

Core::Core(std::string_view key) : _parts(new Parts{std::string(key), {}, {}, {}, {}, {}}) {}
Core::~Core() = default;

Core* Core::find(std::string_view key) {
    for (auto& [name, core] : s_cores)
        if (name == key) return core.get();
    return nullptr;
}

void Core::keep(const Ref<Core>& core) {
    s_cores.emplace_back(core->_parts->key, core);
}

void Core::remove(std::string_view key) {
    if (Ref<Core> core{find(key)}) core->close();
}

void Core::onClose() {
    std::vector<Ref<Command>> running;
    each([&](Object& object) {
        auto* command = dynamic_cast<Command*>(&object);
        if (command && command->_core == this) running.emplace_back(command);
    });
    for (auto& command : running) command->close();
    while (!_parts->mediators.empty()) removeMediator(std::string(_parts->mediators.back()->name()));
    while (!_parts->proxies.empty()) removeProxy(std::string(_parts->proxies.back().first));
    _parts->services.clear();
    for (auto& [name, topic] : _parts->topics)
        topic.command = {};  // the command's arguments may have a Ref to the core
    std::erase_if(s_cores, [&](auto& entry) { return entry.second == this; });
}

// ---- Delivery

void Core::bind(std::string_view name, Command::Maker maker) {
    _parts->topics[std::string(name)].command = std::move(maker);
}

Core::Watcher Core::s_watcher;

void Core::allowUnheard(std::initializer_list<std::string_view> beginnings) {
    _parts->unheard.assign(beginnings.begin(), beginnings.end());
}

void Core::deliver(const Notification& notification, const Notifier* sender) {
    const auto sending = watch(notification, sender, nullptr);
    auto found = _parts->topics.find(notification.name);
    if (found == _parts->topics.end()) {
        _parts->topics.try_emplace(std::string(notification.name));  // so that each name is logged only once
        const bool isAllowed = std::ranges::any_of(
            _parts->unheard, [&](const std::string& start) { return notification.name.starts_with(start); });
        if (!isAllowed)
            log(Level::debug, "Core", "Nobody has ever listened to " + std::string(notification.name));
        return;
    }
    Topic& topic = found->second;
    Hub::Walk walk(topic.mediators);  // mediators that the command adds don't get this notification
    if (topic.command.make) {
        Inside module(home());  // commands of a slot's core count as slot code, whoever sends
        const Ref<Command> command = Command::made(topic.command, *this);
        const auto hearing = watch(notification, nullptr, command.get());
        command->execute(notification);
    }
    while (Link* link = walk.next()) {
        const auto hearing = watch(notification, nullptr, link->owner());
        static_cast<Call<Notification>*>(link)->call(notification);
    }
}

// ---- Proxies and mediators

void Core::addProxy(std::string_view name, const Ref<Proxy>& proxy) {
    removeProxy(name);
    _parts->proxies.emplace_back(name, proxy);
    proxy->_core = Ref<Core>(this);
    proxy->onRegister();
}

Proxy* Core::findProxy(std::string_view name) const {
    for (auto& [known, proxy] : _parts->proxies)
        if (known == name) return proxy.get();
    return nullptr;
}

void Core::removeProxy(std::string_view name) {
    auto& all = _parts->proxies;
    auto found = std::find_if(all.begin(), all.end(), [&](auto& entry) { return entry.first == name; });
    if (found == all.end()) return;
    Ref<Proxy> proxy = found->second;
    all.erase(found);
    dismiss(proxy);
}

void Core::add(const Ref<Mediator>& mediator) {
    if (mediator->closed()) fail(0, "a removed mediator cannot be registered again: " + mediator->name());
    if (this->mediator(mediator->name()))
        return log(Level::error, "Core", "Mediator " + mediator->name() + " is already registered");
    _parts->mediators.push_back(mediator);
    mediator->_core = Ref<Core>(this);
    for (auto& [name, handler] : std::exchange(mediator->_handlers, {}))
        _parts->topics[std::string(name)].mediators.add(handler);
    mediator->onRegister();
}

Mediator* Core::mediator(std::string_view name) const {
    for (auto& mediator : _parts->mediators)
        if (mediator->name() == name) return mediator.get();
    return nullptr;
}

void Core::removeMediator(std::string_view name) {
    auto& all = _parts->mediators;
    auto found =
        std::find_if(all.begin(), all.end(), [&](auto& mediator) { return mediator->name() == name; });
    if (found == all.end()) return;
    Ref<Mediator> mediator = *found;
    all.erase(found);
    dismiss(mediator);
}

// ---- Services

void Core::provide(std::type_index interface, Provider provider) {
    _parts->services[interface] = std::move(provider);
}

Ref<Object> Core::fetch(const std::type_info& interface) {
    auto found = _parts->services.find(interface);
    if (found == _parts->services.end()) missing(readableName(interface.name()));
    if (found->second.ready) return found->second.ready;
    Ref<Object> service = found->second.make();
    if (auto notifier = service.as<Notifier>()) notifier->_core = Ref<Core>(this);
    return service;
}

void Core::missing(std::string_view name) {
    fail(0, "missing in the core: " + std::string(name));
}

}  // namespace rt
