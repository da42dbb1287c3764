#include "features/social/Invites.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Timeout.hpp"
#include "features/social/AppRequests.hpp"
#include "features/social/Permissions.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/awards/Leaderboards.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/loop/Loop.hpp"
#include "services/console/Analytics.hpp"
#include "services/console/PlatformRequests.hpp"
#include "services/network/CookiesProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"

// Friends who don't play yet can be invited once a day. A cookie of the player remembers the times of the invitations.

namespace kelo {

using rt::make;

namespace {

Value invitedToday(const rt::Core& core) {  // maps friends' ids to times
    const Date now = DateUtils::now();
    Value invited = Value::map();
    for (const auto& [id, time] :
         core.proxy<CookiesProxy>().readCookieAsJSON(CookieKeys::INVITED_USERS).members())
        if (now - time.toDate() <= DateUtils::MILLISECONDS_IN_A_DAY) invited.set(id, time);
    return invited;
}

// ---- The friends

class RefreshFriendsCommand : public PlayerStep {
protected:
    void ask(const Ref<Q9BasePlatformRequest>& request) {
        request->events.add(Q9GameEvent::COMPLETE, this, &RefreshFriendsCommand::answered);
        core().proxy<ConsoleProxy>().invokeRequest(request);
    }

private:
    void answered(Q9GameEvent& event) {
        if (!event.success)
            logger<RefreshFriendsCommand>().warning(
                "The list of friends stays as it was. " +
                dynamic_cast<Q9BaseRequest&>(*event.target).error()->toString());
        complete();
    }
};

class RefreshPlayingFriendsCommand : public RefreshFriendsCommand {
    void begin() override { ask(make<FacebookRefreshAppUserFriendsRequest>()); }
};

class RefreshOtherFriendsCommand : public RefreshFriendsCommand {
    void begin() override {
        std::vector<std::string> invited;
        for (const auto& [id, time] : invitedToday(core()).members()) invited.push_back(id);
        ask(make<FacebookRefreshNonAppUserFriendsRequest>(invited));
    }
};

class RepeatRequestCommand : public rt::Simple<rt::Notification> {
    void run(const rt::Notification& granted) override {
        if (auto* wanted = std::any_cast<rt::Notification>(&granted.body)) send(*wanted);
    }
};

// Runs after the player has allowed the app to see friends. The request that needed the permission is sent again.
class RefreshAfterEnablingUserFriendsCommand : public rt::AsyncMacro {
    void init() override {
        steps<RefreshFriendsListsCommand, FetchFriendsLeaderboardCommand, RepeatRequestCommand>();
    }
};

// Refreshes the lists half an hour after the login, since some friends may have started to play.
class AwaitNewFriendsCommand : public PlayerStep {
    void begin() override {
        constexpr rt::Ms DELAY = 30 * DateUtils::MILLISECONDS_IN_A_MINUTE;
        // A new login loads the lists itself.
        core().proxy<ApplicationStatusProxy>().sigLoginBegins.add(this, [this] { endAll(); });
        askForMissing();
        rt::loop().after(this, DELAY, [this] {
            complete();
            send(NotesFacebook::REFRESH_FRIENDS_LISTS);
        });
    }
    void askForMissing() {  // until both lists are there
        if (!core().proxy<mvcplugins::PlatformProxy>().platformDiscoveryFailed()) return;
        send(NotesFacebook::REFRESH_FRIENDS_LISTS);
        _repeat->reset();
    }
    const Ref<GrowingPause> _repeat = make<GrowingPause>(this, &AwaitNewFriendsCommand::askForMissing);
};

// ---- Inviting friends

// If the notification has ids, only friends with these ids are offered.
class InviteUsersCommand : public rt::Simple<rt::Notification> {
    void run(const rt::Notification& request) override {
        using Notes = NotesShowSlotsOverlay;
        if (asksForFriends(core(), request, "permissions.user_friends.invites")) return;
        const auto all = core().proxy<mvcplugins::PlatformProxy>().friendsWithoutAppInstalled();
        if (all.empty()) return send(Notes::SHOW_NO_INVITABLE_FRIENDS_OVERLAY);
        const Value invited = invitedToday(core());
        const auto& ids = request.read<FriendIds>();
        Friends friends;
        for (const auto& known : all)
            if (invited[known->platformProfileId].isAbsent() &&
                (!ids || std::ranges::count(*ids, known->platformProfileId)))
                friends.push_back(known);
        if (friends.empty()) return send(Notes::SHOW_NO_MORE_INVITES_OVERLAY);
        send(Notes::SHOW_INVITE_FRIEND_SELECTOR_OVERLAY, friends);
    }
};

class InviteFriendSelectorOverlayMediator final : public MultiFriendSelectorOverlayMediator {
    using MultiFriendSelectorOverlayMediator::MultiFriendSelectorOverlayMediator;
    void sendTo(const ChosenFriends& chosen) override {
        send(NotesInvites::SEND_INVITE_SOCIAL_REQUESTS, chosen);
    }
};

class ShowInviteFriendSelectorOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        return make<InviteFriendSelectorOverlayMediator>(make<MultiFriendSelectorOverlayView>(
            assets(),
            FriendSelectorSetupVO{.title = gettext("ui.inviteFriends"),
                                  .buttonText = gettext("ui.inviteFriends"),
                                  .instructionsText = "Invite each friend once every 24 hours",
                                  .viralTag = "Leaderboard",
                                  .friends = request.read<Friends>(),
                                  .maxNumber = mvcplugins::PlatformProxy::getMaxFriendsPerRequest({})}));
    }
};

class SendInviteSocialRequestsCommand : public SendAppRequestsCommand {
    void begin(const rt::Notification& request) override {
        openDialogs({gettext("inviteTitle"), gettext("inviteMessage"),
                     Value::map({{"type", valueOf(Q9ViralChannelType::INVITE)}})},
                    request.read<ChosenFriends>());
    }
    void delivered(const AppRequestOutcome& outcome) override {
        Value invited = invitedToday(core());
        std::vector<std::string> ids;
        for (const auto& known : group()) {
            ids.push_back(known->platformProfileId);
            invited.set(ids.back(), DateUtils::now());
        }
        core().proxy<CookiesProxy>().writeCookieAsJSON(CookieKeys::INVITED_USERS, invited);
        send(NotesSocial::INVITE_FRIENDS_COMPLETE, ids);
        track(outcome);
        send(NotesTracking::VIRAL_INVITES_SENT, outcome);
        if (batchNumber() == totalBatches()) send(NotesTune::TRACK_ADVERTISING_INVITE);
    }
    void cancelled() override { send(NotesTracking::VIRAL_INVITES_CANCELLED); }
    void track(const AppRequestOutcome& outcome) {
        using PlatformId::platformIdToKeloProfileId;
        const auto player = core().proxy<mvcplugins::PlatformProxy>().currentUser();
        std::vector<Ref<TrackedEvent>> events;
        for (const std::string& id : outcome.recipientPlatformProfileIds)
            events.push_back(newTrackedEvent(
                "Viral", "InviteSent",
                {outcome.uniqueRequestId(id), platformIdToKeloProfileId(player->platformProfileId),
                 platformIdToKeloProfileId(id)}));
        auto contract = make<TrackSessionEventsRequest>();
        contract->Events = std::move(events);
        send(NotesKeloAnalytics::TRACK_ANALYTICS_EVENT, contract);
    }
    void ended() override { complete(); }
};

}  // namespace

void RefreshFriendsListsCommand::init() {
    steps<RefreshPlayingFriendsCommand, RefreshOtherFriendsCommand>();
}

void bindInvites(rt::Core& core) {
    using Notes = NotesShowSlotsOverlay;
    provideAppRequests(core);
    core.bind<AwaitNewFriendsCommand>(NotesFacebook::FACEBOOK_LOGIN_COMPLETE);
    core.bind<RefreshFriendsListsCommand>(NotesFacebook::REFRESH_FRIENDS_LISTS);
    core.bind<RefreshAfterEnablingUserFriendsCommand>(NotesFacebook::REFRESH_AFTER_ENABLING_USER_FRIENDS);
    core.bind<InviteUsersCommand>(NotesSocial::INVITE_FRIENDS);
    core.bind<InviteUsersCommand>(NotesLeaderboard::INVITE_FRIEND_BUTTON_CLICKED);
    core.bind<ShowInviteFriendSelectorOverlayCommand>(Notes::SHOW_INVITE_FRIEND_SELECTOR_OVERLAY);
    core.bind<SendInviteSocialRequestsCommand>(NotesInvites::SEND_INVITE_SOCIAL_REQUESTS);
    const std::string ok = "inviteNoneLeftSkipButtonLabel";
    bindMessages(core, {{.note = Notes::SHOW_NO_INVITABLE_FRIENDS_OVERLAY.name,
                         .message = {"inviteNoFriendsTitle", "inviteNoFriendsMessage", ok}},
                        {.note = Notes::SHOW_NO_MORE_INVITES_OVERLAY.name,
                         .message = {"inviteNoneLeftTitle", "inviteNoneLeftMessage", ok}}});
}

}  // namespace kelo
