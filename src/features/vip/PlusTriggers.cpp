#include "features/vip/PlusTriggers.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Dates.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "services/network/CookiesProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"

// When players are reminded of plus mode: on their first return to the lobby, and when they reach the level from which
// it is offered.

namespace kelo {

using Notes = NotesShowSlotsOverlay;

namespace {

constexpr int OFFERED_FROM_LEVEL = 10;

class TriggerPlusOverlayCommand : public rt::Simple<std::any> {
    static constexpr int LOBBY_REACHED_COUNTER_ON_FIRST_RETURN = 1, NUM_SESSIONS_FOR_PLUS_MODE_INFO = 6,
                         NUM_DAYS_FROM_LAST_DEPOSIT = 7;

    void run(std::any body) override {
        const VipProxy& vip = core().proxy<VipProxy>();
        const bool isLevelUp = std::any_cast<LevelUpModel>(&body),
                   isFirstReturn = core().proxy<MobileSessionProxy>().lobbyVisitedCount ==
                                   LOBBY_REACHED_COUNTER_ON_FIRST_RETURN;
        if (!vip.plusModeFeatureEnabled()) return;
        if (vip.plusModeEnabled())
            isFirstReturn ? remind(vip) : void();
        else if (isLevelUp)
            profile().Level == OFFERED_FROM_LEVEL ? show(Notes::SHOW_PLUS_MODE_INFO_OVERLAY) : void();
        else if (isFirstReturn)
            advertise();
    }

    void remind(const VipProxy& vip) {
        constexpr const char* SHOWN = CookieKeys::RUNNING_OUT_OF_PLUS_MODE_DISPLAYED;
        constexpr int HOURS_APART = 6;
        auto& cookies = core().proxy<CookiesProxy>();
        const int days = vip.plusModeDaysRemaining();
        const Date last = cookies.readDate(SHOWN);
        const bool wasLongAgo =
            last.isNone() ||
            DateUtils::deltaByUnit(last, now(), DateUtils::MILLISECONDS_IN_AN_HOUR) > HOURS_APART;
        if (vip.isPlusModeRunningOut() && wasLongAgo) {
            cookies.writeDate(SHOWN, now());
            show(Notes::SHOW_RUNNING_OUT_OF_PLUS_MODE_OVERLAY);
        } else if (days == 1 || days == 4) {
            show(Notes::SHOW_PLUS_MODE_MULTIPLIER_REMINDER_OVERLAY);
        }
    }

    void advertise() {
        constexpr const char* SESSIONS = CookieKeys::SESSIONS_SINCE_PLUS_MODE_INFO;
        auto& cookies = core().proxy<CookiesProxy>();
        const bool isBuyer = profile().NumberOfGameDeposits > 0;
        if (isBuyer && DateUtils::deltaByUnit(profile().LastGameDeposit, now(),
                                              DateUtils::MILLISECONDS_IN_A_DAY) >= NUM_DAYS_FROM_LAST_DEPOSIT)
            return show(Notes::SHOW_PLUS_MODE_BOOST_BENEFITS_OVERLAY);
        const int sessions = cookies.readCookieAsJSON(SESSIONS).toInt();
        if (!isBuyer && profile().Level < OFFERED_FROM_LEVEL) return;
        if (sessions != 0 && sessions < NUM_SESSIONS_FOR_PLUS_MODE_INFO) return;
        cookies.writeCookieAsJSON(SESSIONS, 0);
        show(Notes::SHOW_PLUS_MODE_INFO_OVERLAY);
    }

    void show(const rt::Note<>& overlay) {
        logger<TriggerPlusOverlayCommand>().info("PLUS_TRIGGER ==> " + std::string(overlay.name));
        send(overlay);
    }

    const PlayerProfile& profile() const { return *core().proxy<PlayerProfileProxy>().playerProfile(); }
    Date now() const { return core().proxy<PlayerProfileProxy>().serverNow(); }
};

// One of the start-up items. If there is nothing to say about plus mode, the next item follows at once.
class DetermineWetherToShowDaysRemainingOverlayOnStartupCommand : public rt::Simple<> {
    void run() override {
        const VipProxy& vip = core().proxy<VipProxy>();
        const int days = vip.plusModeDaysRemaining();
        if (!vip.plusModeEnabled()) return send(NotesStartup::NEXT_STARTUP_ITEM);
        if (days == 5 || days == 2) return send(Notes::SHOW_PLUS_MODE_MULTIPLIER_REMINDER_OVERLAY);
        send(vip.isPlusModeRunningOut() ? Notes::SHOW_RUNNING_OUT_OF_PLUS_MODE_OVERLAY
                                        : NotesStartup::NEXT_STARTUP_ITEM);
    }
};

}  // namespace

void CheckForVIPWelcomeEligibilityAfterLevelUpCommand::run(LevelUpModel levels) {
    auto& session = core().proxy<MobileSessionProxy>();
    if (levels.oldLevel.currentLevel < OFFERED_FROM_LEVEL &&
        levels.newLevel.currentLevel >= OFFERED_FROM_LEVEL && !session.isVipIntroDisplayed)
        session.isAllowedToShowVipIntro = true;
}

void CheckLevel10ForPlusOverlayTrigger::run(LevelUpModel levels) {
    if (core().proxy<PlayerProfileProxy>().playerProfile()->Level == OFFERED_FROM_LEVEL)
        send(NotesPlusMode::TRIGGER_PLUS_POPUP, levels);
}

void bindPlusTriggers(rt::Core& core) {
    core.bind<TriggerPlusOverlayCommand>(NotesPlusMode::TRIGGER_PLUS_POPUP);
    core.bind<DetermineWetherToShowDaysRemainingOverlayOnStartupCommand>(
        NotesPlusMode::CHECK_STARTUP_DAYS_REMAINING);
}

}  // namespace kelo
