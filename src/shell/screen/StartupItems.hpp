#pragma once
#include <deque>
#include <map>

#include "services/console/ConsoleProxy.hpp"

namespace kelo {

// What greets a player after a login, one thing after the other, in this order; then what a link has asked for.
enum class StartupItem {
    NEW_USER_WELCOME_SCREEN,
    COIN_COMPS,
    VIP_COMPS,
    PENDING_COIN_GIFTS,
    OPEN_GIFT_CLAIM,
    MERGE_PROMPT,
    DAILY_SPIN,
    MERGE_BONUS_COMP,
    SLOT_COMPS,
    VIP_LEVEL_UP,
    MOTDS,
    LINKED_SLOT  // the only one that doesn't come by itself
};

// An item is the notification that asks for it. It is over when that has been handled, or, if the handler has taken its
// hold, when nobody keeps that any more: so the next item comes once, however this one ends.
class StartUpProcedureProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "StartUpProcedureProxy";
    void onRegister() override;

    void addItem(StartupItem item) { _queue.push_back(item); }
    void removeFromQueue(StartupItem item) { std::erase(_queue, item); }
    void attachNotificationBody(StartupItem item, std::any body) { _bodies[item] = std::move(body); }
    bool hasNotificationBody(StartupItem item) const { return _bodies.contains(item); }
    void flush();  // each logout does
    std::size_t queueLength() const { return _queue.size(); }

    void nextItem();  // unless one is being shown
    bool isGreeting() const { return _timer || _end || !_queue.empty(); }
    rt::Signal<> sigGreeted;  // nothing is left
    // For the handler of an item, to keep as long as its pop-up or its call lasts; none when nothing was released.
    rt::Ref<rt::Object> hold() const { return _hold; }

private:
    void playerLeft(Q9GameEvent&) { flush(); }
    void release();

    std::deque<StartupItem> _queue;
    std::map<StartupItem, std::any> _bodies;
    rt::Ref<rt::Object> _hold;
    rt::Id _timer = 0, _end = 0;  // of the pause before an item; of the item being shown
};

class ConfigureStartupProcedureProxyForMobileCommand : public rt::Simple<> {
    void run() override;
};
class ShowNextStartupItemCommand : public rt::Simple<> {
    void run() override { core().proxy<StartUpProcedureProxy>().nextItem(); }
};

}  // namespace kelo
