#include "features/gifts/SentGifts.hpp"

#include <random>

#include "common/contracts/Lobby.hpp"
#include "common/errors/ErrorMessages.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Text.hpp"
#include "features/gifts/Gifts.hpp"
#include "features/social/AppRequests.hpp"
#include "features/social/Permissions.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/locale/Locale.hpp"
#include "shell/overlay/OverlayCommands.hpp"

namespace kelo {

using rt::make;

namespace {

constexpr const char* DIRECT = "Direct";  // the viral tag of gifts without a selector

bool canGetCoins(const rt::Core& core, const Q9PlatformFriendVO& known) {
    return core.proxy<DirectGiftStatusProxy>().canSendGiftToPlayer(GiftGroup::COINS, known.platformProfileId);
}

Friends drawSome(const Friends& friends, std::size_t count) {  // as they stand when there are no more
    Friends chosen;
    std::sample(friends.begin(), friends.end(), std::back_inserter(chosen), count,
                std::mt19937(std::random_device()()));
    return chosen;
}

// What came of the player's choice.
void announceGifts(rt::Core& core, const Friends& recipients) {
    if (recipients.empty()) {
        core.send(NotesDirectGifts::SEND_COIN_GIFTS_CANCELED);
        return core.send(NotesTracking::GIFT_COINS_TO_FRIENDS_CANCELLED);
    }
    core.send(NotesDirectGifts::SEND_COIN_GIFTS_COMPLETE, recipients);
    core.send(NotesTracking::GIFT_COINS_TO_FRIENDS, unsigned(recipients.size()));
}

Friends playersOf(const rt::Core& core) {
    const auto players = core.proxy<mvcplugins::PlatformProxy>().friendsWithAppInstalled();
    return {players.begin(), players.end()};
}

Friends allFriendsOf(const rt::Core& core) {  // players first
    Friends all = playersOf(core);
    for (const auto& known : core.proxy<mvcplugins::PlatformProxy>().friendsWithoutAppInstalled())
        all.push_back(known);
    return all;
}

// ---- Choosing friends

// Given friends come first; thanks go to who has sent something.
class ShareCoinsViaFriendSelectorCommand : public rt::Simple<rt::Notification> {
    void run(const rt::Notification& request) override {
        using Notes = NotesShowSlotsOverlay;
        if (asksForFriends(core(), request, "permissions.user_friends.gifts")) return;
        const auto players = playersOf(core());
        const Friends all = allFriendsOf(core());
        if (std::none_of(all.begin(), all.end(), [&](auto& known) { return canGetCoins(core(), *known); }))
            return send(Notes::SHOW_NO_MORE_GIFTS_OVERLAY);

        const auto* thanked = std::any_cast<Friends>(&request.body);
        FriendSelectorSetupVO setup{
            .title = gettext("giftSendFreeCoinsTitle"),
            .buttonText = gettext("giftSendFreeCoinsButtonLabel"),
            .instructionsText = gettext("sendGiftDescription2"),
            .viralTag = thanked ? "SendGiftBack" : "Unknown",
            .friends = players.empty() ? all : players,
            .allFriends = players.empty() ? Friends() : all,
            .filterTitle = gettext("giftPlayerFilter"),
            .maxNumber = unsigned(std::max(
                0, std::atoi(
                       core().proxy<MobileSessionProxy>().getExternalParam("batchGiftingLimit").c_str())))};
        for (const auto& known : all)
            if (!canGetCoins(core(), *known)) setup.exclusion.insert(known->platformProfileId);
        setup.preselected = thanked && !thanked->empty() ? *thanked : someOf(setup.friends, setup.maxNumber);
        send(Notes::SHOW_SEND_GIFT_FRIEND_SELECTOR_OVERLAY, setup);
    }
    // By their names.
    static Friends someOf(const Friends& friends, std::size_t count) {
        if (friends.size() <= count) return friends;
        Friends chosen = drawSome(friends, count);
        std::stable_sort(chosen.begin(), chosen.end(), [](auto& one, auto& other) {
            return StringTools::toLowerCase(one->firstName) < StringTools::toLowerCase(other->firstName);
        });
        return chosen;
    }
};

class SendDirectGiftFriendSelectorOverlayMediator final : public MultiFriendSelectorOverlayMediator {
    using MultiFriendSelectorOverlayMediator::MultiFriendSelectorOverlayMediator;
    void onRemove() override {  // in whatever way
        MultiFriendSelectorOverlayMediator::onRemove();
        if (!hasSent()) announceGifts(core(), {});
    }
};

class ShowSendCoinsFriendSelectorOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        return make<SendDirectGiftFriendSelectorOverlayMediator>(
            make<MultiFriendSelectorOverlayView>(assets(), request.read<FriendSelectorSetupVO>()),
            NotesDirectGifts::SEND_GIFT_REQUESTS);
    }
    std::size_t getInsertIndex() const override { return 0; }  // the player has just asked for it
};

// ---- Without a choice

class ShareCoinsDirectCommand : public rt::Simple<std::any> {  // with a friend, in one of three forms
    void run(std::any body) override {
        const auto known = friendOf(body);
        if (!known)
            return logger<ShareCoinsDirectCommand>().warning("Nobody can get coins: this is no friend");
        if (canGetCoins(core(), *known))
            send(NotesDirectGifts::SEND_GIFT_REQUESTS, ChosenFriends{DIRECT, {known}});
    }
    Ref<Q9PlatformFriendVO> friendOf(const std::any& body) const {
        const auto& platform = core().proxy<mvcplugins::PlatformProxy>();
        if (auto* leader = std::any_cast<Ref<Leader>>(&body))
            return platform.getFriendOrNull((*leader)->PlatformUserId);
        if (auto* id = std::any_cast<std::string>(&body)) return platform.getFriendOrNull(*id);
        auto* known = std::any_cast<Ref<Q9PlatformFriendVO>>(&body);
        return known ? *known : nullptr;
    }
};

// Half of them play already, as far as there are so many.
class ShareCoinsWithRandomFriendsCommand : public rt::Simple<> {
    void run() override {
        constexpr std::size_t MOST = 10;
        Friends chosen = drawSome(giftable(playersOf(core())), MOST / 2), others;
        for (const auto& known : giftable(allFriendsOf(core())))
            if (std::find(chosen.begin(), chosen.end(), known) == chosen.end()) others.push_back(known);
        for (const auto& known : drawSome(others, MOST - chosen.size())) chosen.push_back(known);
        if (chosen.empty()) return send(NotesShowSlotsOverlay::SHOW_NO_MORE_GIFTS_OVERLAY);
        send(NotesDirectGifts::SEND_GIFT_REQUESTS, ChosenFriends{DIRECT, chosen});
    }
    Friends giftable(Friends friends) const {
        std::erase_if(friends, [this](auto& known) { return !canGetCoins(core(), *known); });
        return friends;
    }
};

// ---- Sending

class SendDirectGiftRequestsCommand : public SendAppRequestsCommand {
    void begin() override {
        auto request = make<GenerateGiftTokenRequest>();
        request->GiftType = _gift.item;
        askGiftService(core(), this, "GenerateGiftToken", request, [this](ServiceDelegate& call) {
            const auto result = call.answer<GenerateGiftTokenResult>();
            if (!result || result->GiftToken.empty()) return failed(call);
            _gift.token = result->GiftToken;
            Value data = _gift.serialised();
            data.set(Q9ViralActionVO::VIRAL_CHANNEL_TYPE_TAG, valueOf(Q9ViralChannelType::GIFT));
            openDialogs({gettext("giftTitle"), gettext("giftMessage"), data});
        });
    }
    void failed(const ServiceDelegate& call) {
        const bool wasTold = call.outcome() != ServiceDelegate::Outcome::answered;
        finish();
        if (!wasTold) send(NotesApplication::NON_FATAL_ERROR, make<NonFatalErrorVO>("sendGiftFailedMessage"));
    }
    // The next dialog doesn't wait for the game service.
    void delivered(const AppRequestOutcome& outcome) override {
        send(NotesTracking::VIRAL_DIRECT_GIFTS_SENT, outcome);
        auto request = make<SendTokenGiftsRequest>();
        request->Token = _gift.token;
        request->GiftType = _gift.item;
        request->OptionalString1 = _chosen.viralTag;
        for (const std::string& id : outcome.recipientPlatformProfileIds) {
            auto target = make<KeyValue>();
            target->Key = id;
            target->Value = outcome.uniqueRequestId(id);
            request->TargetRequests.push_back(target);
        }
        const auto& ids = outcome.recipientPlatformProfileIds;
        for (const auto& known : group())
            if (std::count(ids.begin(), ids.end(), known->platformProfileId)) _recipients.push_back(known);
        ++_reports;
        askGiftService(core(), this, "SendTokenGifts", request, [this](ServiceDelegate& call) {
            --_reports;
            const auto result = call.answer<SendTokenGiftsResult>();
            if (result && result->SentGifteesGroup)
                core().proxy<DirectGiftStatusProxy>().updateGiftExclusionList(*result->SentGifteesGroup);
            if (_hasEnded && !_reports) finish();
        });
    }
    void cancelled() override { send(NotesTracking::VIRAL_DIRECT_GIFTS_CANCELLED); }
    void ended() override {
        _hasEnded = true;
        if (!_reports) finish();
    }
    void finish() {
        complete();
        if (_chosen.viralTag != DIRECT)
            announceGifts(core(), _recipients);
        else if (!_recipients.empty())
            send(NotesDirectGifts::SEND_COIN_GIFTS_COMPLETE, _recipients);
    }

    DirectGift _gift;
    Friends _recipients;
    int _reports = 0;  // on their way
    bool _hasEnded = false;
};

}  // namespace

void bindSentGifts(rt::Core& core) {
    using Notes = NotesShowSlotsOverlay;
    core.bind<ShareCoinsViaFriendSelectorCommand>(NotesSocial::SHARE_COINS_VIA_FRIEND_SELECTOR);
    core.bind<ShareCoinsViaFriendSelectorCommand>(NotesSocial::SHARE_COINS_VIA_PRE_SELECTED_FRIEND_SELECTOR);
    core.bind<ShareCoinsDirectCommand>(NotesSocial::SHARE_COINS_DIRECT);
    core.bind<ShareCoinsWithRandomFriendsCommand>(NotesSocial::SHARE_COINS_RANDOM_FRIENDS);
    core.bind<ShowSendCoinsFriendSelectorOverlayCommand>(Notes::SHOW_SEND_GIFT_FRIEND_SELECTOR_OVERLAY);
    core.bind<SendDirectGiftRequestsCommand>(NotesDirectGifts::SEND_GIFT_REQUESTS);
    bindMessages(core, {{.note = Notes::SHOW_NO_MORE_GIFTS_OVERLAY.name,
                         .message = {"giftNoneLeftTitle", "giftNoneLeftMessageAllFriends"}}});
}

}  // namespace kelo
