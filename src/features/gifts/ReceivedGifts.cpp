#include "features/gifts/ReceivedGifts.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/errors/JollyreelErrors.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Dates.hpp"
#include "features/gifts/Gifts.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "features/slot/SlotLoading.hpp"
#include "model/app/CachedData.hpp"
#include "model/player/Balance.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/console/PlatformRequests.hpp"

namespace kelo {

using rt::make;

// ---- Sorting

void ProcessAppRequestsCommand::run() {
    auto& platform = core().proxy<mvcplugins::PlatformProxy>();
    const auto user = platform.currentUser();
    // As long as the app doesn't know all friends of the player, it keeps the gifts of strangers, who may be friends.
    const bool knowsFriends =
        !platform.platformDiscoveryFailed() && user->permissions.hasPermission(UserPermissions::USER_FRIENDS);
    const auto& data = core().proxy<MobileCachedDataProxy>();
    const String fallbackToken = core().proxy<ConsoleProxy>().getExternalParameter("fallbackGiftToken");
    auto waits = [&](const Ref<Q9ViralActionVO>& request) {
        if (request->type != Q9ViralChannelType::GIFT || !data.isUnclaimedGift(request->requestId))
            return false;
        const auto gift = DirectGift::read(request->data, fallbackToken);
        if (!gift || gift->group == GiftGroup::SLOT_TOKEN) {
            logger<ProcessAppRequestsCommand>().warning(
                "Faild to marshall AppRequest to PendingDirectGift: " + request->requestId +
                (gift ? " gives a slot" : " has no gift that is known") + " -- adding to Garbage.");
            return false;
        }
        if (request->senderPlatformId == user->platformProfileId) return false;
        if (!platform.getFriendOrNull(request->senderPlatformId))
            return !knowsFriends;  // it is sorted again the next time
        core().proxy<PendingDirectGiftsProxy>().addPendingGiftRequest(
            make<PendingDirectGift>(request, *gift));
        return true;
    };
    for (const Ref<Q9ViralActionVO>& request : platform.appRequests())
        if (!waits(request)) {
            logger<ProcessAppRequestsCommand>().info("Discarded AppRequest of type " +
                                                     std::string(valueOf(request->type)));
            platform.addGarbageAppRequest(*request);
        }
    platform.deleteAllGarbageAppRequests();
}

namespace {

class ReloadAppRequestsCommand : public PlayerStep {
    void begin() override {
        auto request = make<FacebookRefreshAppRequests>();
        request->events.add(Q9GameEvent::COMPLETE, this, &ReloadAppRequestsCommand::answered);
        core().proxy<ConsoleProxy>().invokeRequest(request);
    }
    void answered(Q9GameEvent&) { complete(); }  // if the request has failed, the old list stays
};

// Loads the friends again if a gift comes from somebody else, who may have begun to play since the login.
class FindSendersCommand : public PlayerStep {
    void begin() override {
        const auto& platform = core().proxy<mvcplugins::PlatformProxy>();
        const auto& requests = platform.appRequests();
        const bool isStranger = std::any_of(requests.begin(), requests.end(), [&](const auto& each) {
            return each->type == Q9ViralChannelType::GIFT &&
                   !platform.getFriendOrNull(each->senderPlatformId);
        });
        if (!isStranger) return complete();
        auto request = make<FacebookRefreshAppUserFriendsRequest>();
        request->events.add(Q9GameEvent::COMPLETE, this, &FindSendersCommand::answered);
        core().proxy<ConsoleProxy>().invokeRequest(request);
    }
    void answered(Q9GameEvent&) { complete(); }
};

}  // namespace

void RefreshGiftsCommand::init() {
    steps<ReloadAppRequestsCommand, FindSendersCommand, ProcessAppRequestsCommand,
          CheckForPendingCoinGiftsCommand>();
}

// ---- Showing and claiming them

void CheckForPendingCoinGiftsCommand::run() {
    if (core().proxy<MobileActiveSlotModuleProxy>().isActiveSlot() ||
        core().proxy<MobileActiveSlotLoadingProxy>().isLoading())
        return;
    const auto gifts = core().proxy<PendingDirectGiftsProxy>().getPendingGiftRequests(GiftGroup::COINS);
    std::vector<Ref<Q9PlatformFriendVO>> senders;  // without those who are friends no more
    for (const auto& gift : gifts) {
        auto sender =
            core().proxy<mvcplugins::PlatformProxy>().getFriendOrNull(gift->request->senderPlatformId);
        if (sender && std::find(senders.begin(), senders.end(), sender) == senders.end())
            senders.push_back(sender);
    }
    if (!gifts.empty()) send(NotesShowSlotsOverlay::SHOW_COIN_GIFT_ACCEPT_OVERLAY, senders);
}

namespace {

class ClaimPendingCoinGiftsCommand : public PlayerStep {
    void begin() override {
        auto& pending = core().proxy<PendingDirectGiftsProxy>();
        if (pending.isClaiming) return complete();
        _gifts = pending.getPendingGiftRequests(GiftGroup::COINS);
        if (_gifts.empty()) {
            const auto error = JollyreelErrors::NO_DIRECT_GIFTS_AVAILABLE.raise();
            logger<ClaimPendingCoinGiftsCommand>().error(error->toString());
            return failed(error, false);
        }
        pending.isClaiming = true;
        auto request = make<ClaimTokenGiftsRequest>();
        request->Type = DirectGift::COINS;
        for (const Ref<PendingDirectGift>& gift : _gifts) {
            auto claim = make<ClaimTokenGiftRequest>();
            claim->Session = core().proxy<ConsoleProxy>().getPlayerSession();
            claim->GiftId = gift->request->requestId;
            claim->Sender = gift->request->senderPlatformId;
            claim->Token = gift->gift.token;
            request->Gifts.push_back(claim);
        }
        askGiftService(core(), this, "ClaimTokenGifts", request,
                       [this](ServiceDelegate& call) { answered(call); });
    }
    void answered(ServiceDelegate& call) {
        core().proxy<PendingDirectGiftsProxy>().isClaiming = false;
        const auto result = call.answer<ClaimCoinsTokenGiftsResult>();
        result ? claimed(*result, call.requested)
               : failed(call.error(), call.outcome() != ServiceDelegate::Outcome::answered);
    }
    void failed(const Ref<Q9Error>& error, bool wasTold) {
        complete();
        send(NotesDirectGifts::CLAIM_COIN_GIFTS_FAILED, error);
        if (!wasTold) send(NotesApplication::NON_FATAL_ERROR, make<NonFatalErrorVO>());
    }
    void claimed(const ClaimCoinsTokenGiftsResult& result, rt::Moment requested) {
        complete();
        core().proxy<PendingDirectGiftsProxy>().clearPendingGiftRequests(_gifts);
        remember();
        auto coins = core().proxy<BalanceProxy>().takeAnswer(requested, result.NewCoins, result.AwardedCoins);
        send(NotesDirectGifts::CLAIM_COIN_GIFTS_COMPLETE, coins);
        if (!result.NewPlayerAchievements.isNone())
            send(NotesAchievements::UPDATE_ACHIEVEMENTS, result.NewPlayerAchievements);
    }
    // Stores the ids of the claimed gifts, since the social network may still list them at the next start.
    void remember() {
        constexpr rt::Ms CLAIMED_GIFT_COOKIE_LIFETIME = 2 * DateUtils::MILLISECONDS_IN_AN_HOUR;
        const Date now = core().proxy<PlayerProfileProxy>().playerProfileResult()->Now;
        auto& data = core().proxy<MobileCachedDataProxy>();
        auto& platform = core().proxy<mvcplugins::PlatformProxy>();
        std::vector<std::string> ids;
        for (const Ref<PendingDirectGift>& gift : _gifts) {
            ids.push_back(gift->request->requestId);
            platform.addGarbageAppRequest(*gift->request);
        }
        data.updateClaimedGiftsCookie(ids, now);
        data.pruneClaimedGiftsCookie(now, CLAIMED_GIFT_COOKIE_LIFETIME);
        data.flush();
        platform.deleteAllGarbageAppRequests();  // the player's other devices must not offer them again
    }
    PendingDirectGiftsProxy::Gifts _gifts;
};

// Stores which gifts were filtered out, for the support staff.
class SaveCoinGiftExploitHistoryCommand : public rt::Simple<Value> {
    void run(Value history) override {
        core().proxy<MobileCachedDataProxy>().setCoinGiftFilterHistory(history);
    }
};

}  // namespace

void bindReceivedGifts(rt::Core& core) {
    core.bind<SaveCoinGiftExploitHistoryCommand>(NotesDirectGifts::SAVE_COIN_GIFT_EXPLOIT_HISTORY);
    core.bind<CheckForPendingCoinGiftsCommand>(NotesStartup::CHECK_PENDING_COIN_GIFTS);
    core.bind<ClaimPendingCoinGiftsCommand>(NotesDirectGifts::CLAIM_COIN_GIFTS);
}

}  // namespace kelo
