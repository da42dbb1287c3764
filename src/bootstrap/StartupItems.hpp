#pragma once
#include <deque>
#include <map>

#include "runtime/core/Core.hpp"

namespace kelo {

// What greets a player after a login, one thing after the other.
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

// An item is the notification that asks for it. Whoever handles that says when the item is done, on every outcome; only
// then comes the next one. Saying it again does nothing.
class StartUpProcedureProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "StartUpProcedureProxy";

    void addItem(StartupItem item) { _queue.push_back(item); }
    void removeFromQueue(StartupItem item) { std::erase(_queue, item); }
    void attachNotificationBody(StartupItem item, std::any body) { _bodies[item] = std::move(body); }
    void flush();
    std::size_t queueLength() const { return _queue.size(); }

    void nextItem();  // unless one is being shown
    void finish(StartupItem item);

private:
    void release();

    std::deque<StartupItem> _queue;
    std::map<StartupItem, std::any> _bodies;
    std::optional<StartupItem> _shown;
    rt::Id _timer = 0;
};

void bindStartupItems(rt::Core& core);

}  // namespace kelo
