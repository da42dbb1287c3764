#include "features/dailyspin/DailySpin.hpp"

#include "common/contracts/Game.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/dailyspin/DailySpinResultsOverlay.hpp"
#include "features/Register.hpp"
#include "model/locale/Locale.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/StartupItems.hpp"
#include "shell/screen/ViewState.hpp"

namespace kelo {

static DailySpinPrizeDetails describe(const DailySpinResult& result, rt::Core& core) {
    const unsigned level = core.proxy<PlayerProfileProxy>().playerProfile()->Level;
    DailySpinPrizeDetails details{.totalAmount = result.AwardCoins,
                                  .tier = core.proxy<VipProxy>().vipProfile()->tierName};
    double sum = 0;
    auto add = [&](const std::string& reason, double coins) {
        details.parts.push_back({reason, coins});
        sum += coins;
    };
    add(gettext("dailySpinWedge"), result.WedgeBonus);
    add(gettext("dailySpinLevel", {{"level", int(level)}}), result.LevelBonus);
    add(gettext("dailySpinFriends"), result.FriendBonus);
    add(gettext("dailySpinDays", {{"day", result.CurrentLoyaltyBonusDay}}), result.DaysPlayedBonus);
    if (result.FanBonus > 0) add(gettext("dailySpinFan"), result.FanBonus);
    if (result.SurpriseBonus > 0) add(gettext("dailySpinSurprise"), result.SurpriseBonus);
    if (sum > 0) details.multiplier = result.AwardCoins / sum;
    return details;
}

// The server makes a spin once, however often the same call arrives. So one whose end nobody knows is sent once more.
static void performSpin(rt::Core& core, const Ref<ServiceDelegate>& call, Ref<rt::Object> hold,
                        bool mayRepeat = true) {
    call->sigComplete.once(&core, [&core, hold = std::move(hold), mayRepeat](ServiceDelegate& call) {
        if (call.isUnresolved() && mayRepeat) return performSpin(core, Ref(&call), nullptr, false);
        const auto result = call.answer<DailySpinResult>();
        if (!result) return;
        DailySpinPrize prize{.details = describe(*result, core),
                             .coins = core.proxy<BalanceProxy>().takeAnswer(call.requested, result->NewCoins,
                                                                            result->AwardCoins),
                             .hold = hold};
        if (!result->NewPlayerAchievements.empty())
            core.send(NotesAchievements::UPDATE_ACHIEVEMENTS, result->NewPlayerAchievements);
        core.send(NotesShowSlotsOverlay::SHOW_DAILY_SPIN_RESULT_OVERLAY, prize);
    });
    core.proxy<AMFServiceProxy>().invoke(call);
}

void ClaimDailySpinIfAvailableCommand::run() {
    auto& profile = core().proxy<PlayerProfileProxy>();
    const auto& session = core().proxy<MobileSessionProxy>();
    const bool isFirstDay = session.isNewUser() && profile.daysSinceProfileCreated() == 0;
    if (!session.isLoggedIn() || isFirstDay || profile.dailySpinsRemaining() <= 0) return;
    if (isPlaying(core().proxy<ViewStateProxy>().gameState())) return;
    --profile.playerProfileResult()->DailySpinsRemaining;  // the next profile tells the real number
    const auto& platform = core().proxy<mvcplugins::PlatformProxy>();
    performSpin(core(),
                core().service<ServiceDelegateFactory>()->dailySpin().performSpin(
                    platform.numFriendsWithAppInstalled(), platform.currentUser()->isFan,
                    core().proxy<MetaDataProxy>().signature()),
                core().proxy<StartUpProcedureProxy>().hold());
}

namespace {

class ShowDailySpinResultOverlayCommand : public AbstractOverlayCommand {
    using Invitation = DailySpinResultsOverlay::Invitation;
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        const auto& prize = request.read<DailySpinPrize>();
        return rt::make<DailySpinResultsOverlayMediator>(
            rt::make<DailySpinResultsOverlay>(assets(), prize.details, invitation(), canShare()), prize);
    }
    bool canShare() const {
        return core().proxy<MobileGameSpecificationProxy>().getOpenGiftSpecOrNull("DailySpin") &&
               !core().proxy<MobileSessionProxy>().isHollinUser();
    }
    Invitation invitation() const {
        const auto& session = core().proxy<MobileSessionProxy>();
        if (session.isGuestUser()) return Invitation::CONNECT;
        const auto user = core().proxy<mvcplugins::PlatformProxy>().currentUser();
        return session.isFacebookUser() && !user->permissions.hasPermission(UserPermissions::USER_FRIENDS)
                   ? Invitation::SHOW_FRIENDS
                   : Invitation::NONE;
    }
};

}  // namespace

void registerDailySpin(rt::Core& core) {
    core.bind<ClaimDailySpinIfAvailableCommand>(NotesStartup::SHOW_DAILY_SPIN_OVERLAY);
    core.bind<ShowDailySpinResultOverlayCommand>(NotesShowSlotsOverlay::SHOW_DAILY_SPIN_RESULT_OVERLAY);
}

}  // namespace kelo
