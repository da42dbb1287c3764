#pragma once
#include <algorithm>
#include <deque>
#include <map>

#include "services/console/ConsoleProxy.hpp"

namespace kelo {

// What a player is shown after a login, one item after the other, in this order.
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
    MOTDS
};

// Each item is shown by sending its notification. The item is over when the notification has been handled or, if the
// handler has taken a hold(), when nobody keeps that hold any more. So the next item always comes, and only once.
class StartUpProcedureProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "StartUpProcedureProxy";
    void onRegister() override;

    void addItem(StartupItem item) { _queue.push_back(item); }
    void removeFromQueue(StartupItem item) { std::erase(_queue, item); }
    void attachNotificationBody(StartupItem item, std::any body) { _bodies[item] = std::move(body); }
    bool isWaiting(StartupItem item) const { return std::ranges::count(_queue, item); }
    bool hasNotificationBody(StartupItem item) const { return _bodies.contains(item); }
    void flush();  // forgets all items; also called at each logout
    std::size_t queueLength() const { return _queue.size(); }

    void nextItem();  // does nothing while an item is being shown
    bool isGreeting() const { return _timer || _end || !_queue.empty(); }
    rt::Signal<> sigGreeted;  // no item is left
    // The handler of an item keeps this for as long as its pop-up or its request lasts. Null at any other time.
    rt::Ref<rt::Object> hold() const { return _hold; }

private:
    void playerLeft(Q9GameEvent&) { flush(); }
    void release();

    std::deque<StartupItem> _queue;
    std::map<StartupItem, std::any> _bodies;
    rt::Ref<rt::Object> _hold;
    rt::Id _timer = 0,  // runs during the pause before an item
        _end = 0;       // listens for the end of the item that is being shown
};

class ConfigureStartupProcedureProxyForMobileCommand : public rt::Simple<> {
    void run() override;
};
class ShowNextStartupItemCommand : public rt::Simple<> {
    void run() override { core().proxy<StartUpProcedureProxy>().nextItem(); }
};

}  // namespace kelo
