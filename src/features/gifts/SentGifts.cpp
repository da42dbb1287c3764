#include "features/gifts/SentGifts.hpp"

#include <random>

#include "common/errors/ErrorMessages.hpp"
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

bool canGetCoins(const rt::Core& core, const Q9PlatformFriendVO& known) {
    return core.proxy<DirectGiftStatusProxy>().canSendGiftToPlayer(GiftGroup::COINS, known.platformProfileId);
}

// ---- Choosing friends

// Given friends come first; thanks go to who has sent something.
class ShareCoinsViaFriendSelectorCommand : public rt::Simple<rt::Notification> {
    void run(const rt::Notification& request) override {
        using Notes = NotesShowSlotsOverlay;
        if (asksForFriends(core(), request, "permissions.user_friends.gifts")) return;
        auto& platform = core().proxy<mvcplugins::PlatformProxy>();
        const auto players = platform.friendsWithAppInstalled();
        Friends all(players.begin(), players.end());
        for (const auto& known : platform.friendsWithoutAppInstalled()) all.push_back(known);
        if (std::none_of(all.begin(), all.end(), [&](auto& known) { return canGetCoins(core(), *known); }))
            return send(Notes::SHOW_NO_MORE_GIFTS_OVERLAY);

        const auto* thanked = std::any_cast<Friends>(&request.body);
        FriendSelectorSetupVO setup{
            .title = gettext("giftSendFreeCoinsTitle"),
            .buttonText = gettext("giftSendFreeCoinsButtonLabel"),
            .instructionsText = gettext("sendGiftDescription2"),
            .viralTag = thanked ? "SendGiftBack" : "Unknown",
            .friends = players.empty() ? all : Friends(players.begin(), players.end()),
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
        Friends chosen;
        std::sample(friends.begin(), friends.end(), std::back_inserter(chosen), count,
                    std::mt19937(std::random_device()()));
        std::stable_sort(chosen.begin(), chosen.end(), [](auto& one, auto& other) {
            return StringTools::toLowerCase(one->firstName) < StringTools::toLowerCase(other->firstName);
        });
        return chosen;
    }
};

class ShowSendCoinsFriendSelectorOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        return make<MultiFriendSelectorOverlayMediator>(
            make<MultiFriendSelectorOverlayView>(assets(), request.read<FriendSelectorSetupVO>()),
            NotesDirectGifts::SEND_GIFT_REQUESTS);
    }
    std::size_t getInsertIndex() const override { return 0; }  // the player has just asked for it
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
        complete();
        if (!wasTold) send(NotesApplication::NON_FATAL_ERROR, make<NonFatalErrorVO>("sendGiftFailedMessage"));
    }
    // The next dialog doesn't wait for the game service.
    void delivered(const std::string& requestId, const std::vector<std::string>& recipients) override {
        auto request = make<SendTokenGiftsRequest>();
        request->Token = _gift.token;
        request->GiftType = _gift.item;
        request->OptionalString1 = _chosen.viralTag;
        for (const std::string& id : recipients) {
            auto target = make<KeyValue>();
            target->Key = id;
            target->Value = requestId + "_" + id;
            request->TargetRequests.push_back(target);
        }
        ++_reports;
        askGiftService(core(), this, "SendTokenGifts", request, [this](ServiceDelegate& call) {
            --_reports;
            const auto result = call.answer<SendTokenGiftsResult>();
            if (result && result->SentGifteesGroup)
                core().proxy<DirectGiftStatusProxy>().updateGiftExclusionList(*result->SentGifteesGroup);
            finish();
        });
    }
    void ended() override {
        _hasEnded = true;
        finish();
    }
    void finish() {
        if (_hasEnded && !_reports) complete();
    }

    DirectGift _gift;
    int _reports = 0;  // on their way
    bool _hasEnded = false;
};

}  // namespace

void bindSentGifts(rt::Core& core) {
    using Notes = NotesShowSlotsOverlay;
    core.bind<ShareCoinsViaFriendSelectorCommand>(NotesSocial::SHARE_COINS_VIA_FRIEND_SELECTOR);
    core.bind<ShareCoinsViaFriendSelectorCommand>(NotesSocial::SHARE_COINS_VIA_PRE_SELECTED_FRIEND_SELECTOR);
    core.bind<ShowSendCoinsFriendSelectorOverlayCommand>(Notes::SHOW_SEND_GIFT_FRIEND_SELECTOR_OVERLAY);
    core.bind<SendDirectGiftRequestsCommand>(NotesDirectGifts::SEND_GIFT_REQUESTS);
    bindMessages(core, {{.note = Notes::SHOW_NO_MORE_GIFTS_OVERLAY.name,
                         .message = {"giftNoneLeftTitle", "giftNoneLeftMessageAllFriends"}}});
}

}  // namespace kelo
