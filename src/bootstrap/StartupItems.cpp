#include "bootstrap/StartupItems.hpp"

#include "app/notifications/ApplicationNotes.hpp"
#include "app/notifications/OverlayNotes.hpp"
#include "app/notifications/PlayerNotes.hpp"

namespace kelo {

namespace {

constexpr rt::Ms PAUSE{10};  // before each item

constexpr std::string_view NOTIFICATIONS[] = {
    NotesShowSlotsOverlay::SHOW_NEW_USER_WELCOME_OVERLAY.name,
    NotesShowSlotsOverlay::SHOW_COMP_COINS_OVERLAY.name,
    NotesShowSlotsOverlay::SHOW_COMP_VIP_OVERLAY.name,
    NotesStartup::CHECK_PENDING_COIN_GIFTS.name,
    NotesStartup::CHECK_CLAIM_OPEN_GIFT.name,
    NotesStartup::CHECK_FOR_MERGE_PROMPT.name,
    NotesStartup::SHOW_DAILY_SPIN_OVERLAY.name,
    NotesShowSlotsOverlay::SHOW_COMP_COINS_OVERLAY.name,
    NotesShowSlotsOverlay::SHOW_COMP_SLOT_OVERLAY.name,
    NotesVip::SHOW_VIP_OVERLAY.name,
    NotesStartup::SHOW_MOTDS.name,
};

}  // namespace

void StartUpProcedureProxy::flush() {
    _queue.clear();
    _bodies.clear();
    _shown.reset();
    end(std::exchange(_timer, 0));
}

void StartUpProcedureProxy::nextItem() {
    if (!_shown && !_timer) _timer = rt::loop().after(this, PAUSE, [this] { release(); });
}

void StartUpProcedureProxy::finish(StartupItem item) {
    if (_shown != item) return;
    _shown.reset();
    nextItem();
}

void StartUpProcedureProxy::release() {
    _timer = 0;
    if (_queue.empty()) return;
    _shown = _queue.front();
    _queue.pop_front();
    send(rt::Notification(NOTIFICATIONS[std::size_t(*_shown)], _bodies[*_shown]));
}

namespace {

class ShowNextStartupItemCommand : public rt::Simple<> {
    void run() override { core().proxy<StartUpProcedureProxy>().nextItem(); }
};

class RemoveStartupItemCommand : public rt::Simple<StartupItem> {
    void run(StartupItem item) override { core().proxy<StartUpProcedureProxy>().removeFromQueue(item); }
};

}  // namespace

void bindStartupItems(rt::Core& core) {
    core.bind<ShowNextStartupItemCommand>(NotesStartup::NEXT_STARTUP_ITEM);
    core.bind<RemoveStartupItemCommand>(NotesStartup::REMOVE_STARTUP_ITEM);
}

}  // namespace kelo
