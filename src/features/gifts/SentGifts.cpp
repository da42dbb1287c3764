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
#include "model/locale/Locale.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"

namespace kelo {

using rt::make;

namespace {

constexpr const char* DIRECT = "Direct";  // the viral tag of gifts without a selector

bool canGetCoins(const rt::Core& core, const Q9PlatformFriendVO& known) {
    return core.proxy<DirectGiftStatusProxy>().canSendGiftToPlayer(GiftGroup::COINS, known.platformProfileId);
}

Friends drawSome(const Friends& friends, std::size_t count) {  // all of them if there are no more
    Friends chosen;
    std::sample(friends.begin(), friends.end(), std::back_inserter(chosen), count,
                std::mt19937(std::random_device()()));
    return chosen;
}

// Announces to whom the player has sent gifts. Without recipients, the player has cancelled.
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

Friends giftable(const rt::Core& core, Friends friends) {  // those who have had no gift today
    std::erase_if(friends, [&core](auto& known) { return !canGetCoins(core, *known); });
    return friends;
}

// A gift of coins, from the player's choice of friends until it is sent.
class DirectGiftJob final : public rt::Object {
public:
    explicit DirectGiftJob(ChosenFriends chosen = {}) : chosen(std::move(chosen)) {}

    bool isReady() const { return !gift.token.empty(); }
    // Called while the player still chooses friends, so that the dialog needn't wait for the token. After a failure
    // the token is requested again when the gift is sent.
    void requestToken(rt::Core& core) {
        if (_isAsking) return;
        _isAsking = true;
        auto request = make<GenerateGiftTokenRequest>();
        request->GiftType = gift.item;
        askGiftService(core, this, "GenerateGiftToken", request, [this](ServiceDelegate& call) {
            _isAsking = false;
            if (const auto result = call.answer<GenerateGiftTokenResult>()) gift.token = result->GiftToken;
            sigAnswered.dispatch(call);
        });
    }

    ChosenFriends chosen;
    DirectGift gift;
    rt::Signal<ServiceDelegate&> sigAnswered;

private:
    bool _isAsking = false;
};

// ---- Choosing friends

class ShareCoinsViaFriendSelectorCommand : public rt::Simple<rt::Notification> {
    void run(const rt::Notification& request) override {
        using Notes = NotesShowSlotsOverlay;
        if (asksForFriends(core(), request, "permissions.user_friends.gifts")) return;
        const auto players = playersOf(core());
        const Friends all = allFriendsOf(core());
        if (giftable(core(), all).empty()) return send(Notes::SHOW_NO_MORE_GIFTS_OVERLAY);

        const auto* asked = std::any_cast<ChosenFriends>(&request.body);
        FriendSelectorSetupVO setup{
            .title = gettext("giftSendFreeCoinsTitle"),
            .buttonText = gettext("giftSendFreeCoinsButtonLabel"),
            .instructionsText = gettext("sendGiftDescription2"),
            .viralTag = asked ? asked->viralTag : "Unknown",
            .friends = players.empty() ? all : players,
            .allFriends = players.empty() ? Friends() : all,
            .filterTitle = gettext("giftPlayerFilter"),
            .maxNumber = unsigned(std::max(
                0, std::atoi(
                       core().proxy<MobileSessionProxy>().getExternalParam("batchGiftingLimit").c_str())))};
        for (const auto& known : all)
            if (!canGetCoins(core(), *known)) setup.exclusion.insert(known->platformProfileId);
        setup.preselected = asked && !asked->friends.empty()
                                ? asked->friends
                                : someOf(giftable(core(), setup.friends), setup.maxNumber);
        send(Notes::SHOW_SEND_GIFT_FRIEND_SELECTOR_OVERLAY, setup);
    }
    // A random choice, sorted by first name.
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
    void onRegister() override {
        MultiFriendSelectorOverlayMediator::onRegister();
        _job->requestToken(core());
    }
    void sendTo(const ChosenFriends& chosen) override {
        _job->chosen = chosen;
        send(NotesDirectGifts::SEND_GIFT_REQUESTS, std::exchange(_job, nullptr));
    }
    void onRemove() override {  // if nothing was sent, the player has cancelled
        MultiFriendSelectorOverlayMediator::onRemove();
        if (_job) announceGifts(core(), {});
    }
    Ref<DirectGiftJob> _job = make<DirectGiftJob>();  // null once it is sent
};

class ShowSendCoinsFriendSelectorOverlayCommand : public AbstractOverlayCommand {
    const char* singleOverlay() const override { return MultiFriendSelectorOverlayMediator::NAME; }
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        return make<SendDirectGiftFriendSelectorOverlayMediator>(
            make<MultiFriendSelectorOverlayView>(assets(), request.read<FriendSelectorSetupVO>()));
    }
    std::size_t getInsertIndex() const override { return 0; }  // the player has just asked for it
};

// ---- Without a friend selector

// The notification's body is a friend, a friend's id, or an entry of a leaderboard.
class ShareCoinsDirectCommand : public rt::Simple<std::any> {
    void run(std::any body) override {
        const auto known = friendOf(body);
        if (!known)
            return logger<ShareCoinsDirectCommand>().warning("Nobody can get coins: this is no friend");
        if (canGetCoins(core(), *known))
            send(NotesDirectGifts::SEND_GIFT_REQUESTS, make<DirectGiftJob>(ChosenFriends{DIRECT, {known}}));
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

// Sends coins to ten friends. Half of them play already, if there are so many.
class ShareCoinsWithRandomFriendsCommand : public rt::Simple<> {
    void run() override {
        constexpr std::size_t MOST = 10;
        Friends chosen = drawSome(giftable(core(), playersOf(core())), MOST / 2), others;
        for (const auto& known : giftable(core(), allFriendsOf(core())))
            if (std::find(chosen.begin(), chosen.end(), known) == chosen.end()) others.push_back(known);
        for (const auto& known : drawSome(others, MOST - chosen.size())) chosen.push_back(known);
        if (chosen.empty()) return send(NotesShowSlotsOverlay::SHOW_NO_MORE_GIFTS_OVERLAY);
        send(NotesDirectGifts::SEND_GIFT_REQUESTS, make<DirectGiftJob>(ChosenFriends{DIRECT, chosen}));
    }
};

// ---- Sending

class SendDirectGiftRequestsCommand : public SendAppRequestsCommand {
    void begin(const rt::Notification& request) override {
        _job = request.read<Ref<DirectGiftJob>>();
        if (_job->isReady()) return openDialogs();
        _job->sigAnswered.once(this, [this](ServiceDelegate& call) {
            if (_job->isReady()) return openDialogs();
            const bool wasTold = call.outcome() != ServiceDelegate::Outcome::answered;
            if (call.success())
                logger<SendDirectGiftRequestsCommand>().error("Invalid gift token for giftJob. It is empty.");
            finish();
            if (!wasTold) send(NotesDirectGifts::SEND_GIFT_REQUESTS_FAILED, _job);
        });
        _job->requestToken(core());
    }
    void openDialogs() {
        Value data = _job->gift.serialised();
        data.set(Q9ViralActionVO::VIRAL_CHANNEL_TYPE_TAG, valueOf(Q9ViralChannelType::GIFT));
        SendAppRequestsCommand::openDialogs({gettext("giftTitle"), gettext("giftMessage"), data},
                                            _job->chosen);
    }
    void announceBatch() {
        send(NotesDirectGifts::SEND_GIFT_BATCH_COMPLETE,
             Value::map({{"batchNumber", batchNumber()}, {"totalBatches", totalBatches()}}));
    }
    // Reports the sent gifts to the game service. The next dialog doesn't wait for its answer.
    void delivered(const AppRequestOutcome& outcome) override {
        send(NotesTracking::VIRAL_DIRECT_GIFTS_SENT, outcome);
        auto request = make<SendTokenGiftsRequest>();
        request->Token = _job->gift.token;
        request->GiftType = _job->gift.item;
        request->OptionalString1 = _job->chosen.viralTag;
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
        announceBatch();
    }
    void cancelled() override {
        send(NotesTracking::VIRAL_DIRECT_GIFTS_CANCELLED);
        announceBatch();
    }
    void ended() override {
        _hasEnded = true;
        if (!_reports) finish();
    }
    void finish() {
        complete();
        if (_job->chosen.viralTag != DIRECT)
            announceGifts(core(), _recipients);
        else if (!_recipients.empty())
            send(NotesDirectGifts::SEND_COIN_GIFTS_COMPLETE, _recipients);
    }

    Ref<DirectGiftJob> _job;
    Friends _recipients;
    int _reports = 0;  // those that are not answered yet
    bool _hasEnded = false;
};

class SendDirectGiftRequestsFailedCommand : public rt::Simple<> {
    void run() override {
        send(NotesApplication::NON_FATAL_ERROR, make<NonFatalErrorVO>("sendGiftFailedMessage"));
    }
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
    core.bind<SendDirectGiftRequestsFailedCommand>(NotesDirectGifts::SEND_GIFT_REQUESTS_FAILED);
    bindMessages(core, {{.note = Notes::SHOW_NO_MORE_GIFTS_OVERLAY.name,
                         .message = {"giftNoneLeftTitle", "giftNoneLeftMessageAllFriends"}}});
}

}  // namespace kelo
