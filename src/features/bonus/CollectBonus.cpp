#include "features/Register.hpp"

#include "common/contracts/Game.hpp"
#include "common/errors/ErrorMessages.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Dates.hpp"
#include "features/bonus/BonusCountdownComponent.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/locale/Locale.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/player/Balance.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"

// What happens after a tap on a bonus counter, until the player gets the coins or is told why there are none.

namespace kelo {

namespace {

// Only the counter in the store and the one in a hint collect the bonus. Any other counter opens the store. None
// of them reacts while a bonus is being collected.
class CollectBonusOrRedirectToPaymentsScreenCommand : public rt::Simple<std::string> {
    void run(std::string claimant) override {
        auto& bonus = core().proxy<BonusAllocationProxy>();
        if (bonus.startedCollectProceedure) return;
        const bool collects = claimant == BonusViewMediator::NAME || claimant == BonusViewMediator::HINT;
        if (!collects || !core().mediator(claimant))
            return send(NotesPayment::OPEN_PAYMENT_OFFERS, PaymentsOpener::COLLECT_BONUS);
        if (!bonus.bonusCounterModel->bonusAvailable()) return;
        bonus.startedCollectProceedure = true;
        bonus.mediatorNameThatClaimedBonus = std::move(claimant);
        auto call = core().service<ServiceDelegateFactory>()->allocation().collectAllocationRequest(
            core().proxy<MetaDataProxy>().signature());
        call->sigComplete.once(&bonus, [&bonus](ServiceDelegate& call) {
            bonus.startedCollectProceedure = call.success();
            const Ref<ServiceDelegate> ended(&call);
            bonus.core().send(call.success() ? NotesBonus::REQUEST_ALLOCATION_RESPONSE
                                             : NotesBonus::REQUEST_ALLOCATION_ERROR,
                              ended);
        });
        core().proxy<AMFServiceProxy>().invoke(call);
    }
};

// The server's new balance already contains the bonus, but the player sees it only when the coins have flown there.
class MobileHandleCollectAllocationResponseCommand : public rt::Simple<Ref<ServiceDelegate>> {
    void run(Ref<ServiceDelegate> call) override {
        const auto result = call->answer<CollectAllocationResult>();
        core().proxy<PlayerProfileProxy>().bonusCollected(result->NewLastAllocation, call->requested);
        auto& bonus = core().proxy<BonusAllocationProxy>();
        bonus.countFromLastBonus();
        const auto coins =
            core().proxy<BalanceProxy>().takeAnswer(call->requested, result->NewCoins, result->AwardCoins);
        rt::loop().after(&bonus, 2_s, [&bonus, coins] {
            coins->close();
            bonus.startedCollectProceedure = false;
        });
        send(NotesBonus::BONUS_COINS_AWARDED, result->AwardCoins);
        send(NotesBonus::SCHEDULE_BONUS_COLLECTION_REMINDER);
    }
};

class HandleCollectAllocationErrorCommand : public rt::Async<Ref<ServiceDelegate>> {
    void run(Ref<ServiceDelegate> call) override {
        constexpr unsigned TOO_EARLY = 7204;
        if (call->outcome() != ServiceDelegate::Outcome::answered) return;  // the player has been told
        if (call->error()->code() == TOO_EARLY) {
            core().proxy<PlayerProfileProxy>().resetAllocationTime();
            core().proxy<BonusAllocationProxy>().countFromLastBonus();
        }
        auto refusal = rt::make<NonFatalErrorVO>("bonusFailedMessage");
        refusal->titleLocaleKey = "bonusFailedTitle";
        refusal->buttonLabelLocaleKey = "bonusFailedSkipButtonLabel";
        send(NotesShowSlotsOverlay::SHOW_NON_FATAL_ERROR_OVERLAY, refusal);
        complete();
    }
};

// After a refusal, only the server knows when the next bonus comes: the player may have collected this one on another
// device, or the operator may have changed the interval.
class BonusRefusedMacroCommand : public rt::AsyncMacro {
    void init() override {
        steps<HandleCollectAllocationErrorCommand, AwaitPlayerProfileCommand, MobileLoadLobbyMetaDataCommand,
              UpdateBonusAllocationDetailsCommand>();
    }
};

// The device shows the reminder when the next bonus is ready, even if the app isn't running.
class ScheduleBonusCollectionReminderCommand : public rt::Simple<> {
    void run() override {
        const rt::Ms time = core().proxy<BonusAllocationProxy>().bonusCounterModel->remaining();
        if (time <= 0_ms) return;
        constexpr const char* SOCIAL_SERVICES_VERSION = "1";
        const auto& addresses = *core().proxy<MobileSessionProxy>().assetUrlResolver;
        const std::string message = gettext("bonusReminderMessage");
        core().proxy<ToolsExtProxy>().tools->notifyScheduled(
            std::string(ToolsInterface::NOTIFICATION_APP_IDENTIFIER_NOX), message,
            gettext("bonusReminderTitle"), message, addresses.getNotificationBackgroundURL(),
            addresses.notificationBigIconURL(), addresses.notificationSmallIconURL(), SOCIAL_SERVICES_VERSION,
            {time / DateUtils::MILLISECONDS_IN_A_DAY});
    }
};

}  // namespace

void registerBonus(rt::Core& core) {
    core.bind<CollectBonusOrRedirectToPaymentsScreenCommand>(NotesBonus::COLLECT_BONUS);
    core.bind<MobileHandleCollectAllocationResponseCommand>(NotesBonus::REQUEST_ALLOCATION_RESPONSE);
    core.bind<BonusRefusedMacroCommand>(NotesBonus::REQUEST_ALLOCATION_ERROR);
    core.bind<ScheduleBonusCollectionReminderCommand>(NotesBonus::SCHEDULE_BONUS_COLLECTION_REMINDER);
    core.bind<UpdateBonusAllocationDetailsCommand>(NotesBonus::UPDATE_ALLOCATION_DETAILS);
}

}  // namespace kelo
