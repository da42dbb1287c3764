#include "shell/screen/StartupItems.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "model/app/LaunchInfo.hpp"
#include "shell/Register.hpp"

namespace kelo {

namespace {

constexpr rt::Ms PAUSE = 10_ms;  // before each item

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

void StartUpProcedureProxy::onRegister() {
    core().proxy<ConsoleProxy>().console->events.add(Q9GameEvent::SESSION_RESET, this,
                                                     &StartUpProcedureProxy::playerLeft);
}

void StartUpProcedureProxy::flush() {
    _queue.clear();
    _bodies.clear();
    end(std::exchange(_timer, 0));
    end(std::exchange(_end, 0));
}

void StartUpProcedureProxy::nextItem() {
    if (!_end && !_timer) _timer = rt::loop().after(this, PAUSE, [this] { release(); });
}

void StartUpProcedureProxy::release() {
    _timer = 0;
    if (_queue.empty()) return sigGreeted.dispatch();
    StartupItem item = _queue.front();
    _queue.pop_front();
    auto hold = rt::make<rt::Hold>();
    _end = hold->sigOver.once(this, [this] {
        _end = 0;
        nextItem();
    });
    _hold = std::move(hold);
    auto body = _bodies.extract(item);
    send(rt::Notification(NOTIFICATIONS[std::size_t(item)], body ? std::move(body.mapped()) : std::any()));
    _hold = nullptr;
}

void ConfigureStartupProcedureProxyForMobileCommand::run() {
    auto& items = core().proxy<StartUpProcedureProxy>();
    items.flush();
    if (core().proxy<LaunchInfoProxy>().isShortcut()) return;
    for (int item = 0; item <= int(StartupItem::MOTDS); ++item) items.addItem(StartupItem(item));
}

namespace {

class RemoveStartupItemCommand : public rt::Simple<StartupItem> {
    void run(StartupItem item) override { core().proxy<StartUpProcedureProxy>().removeFromQueue(item); }
};

}  // namespace

void registerScreen(rt::Core& core) {
    core.bind<ShowNextStartupItemCommand>(NotesStartup::NEXT_STARTUP_ITEM);
    core.bind<RemoveStartupItemCommand>(NotesStartup::REMOVE_STARTUP_ITEM);
}

}  // namespace kelo
