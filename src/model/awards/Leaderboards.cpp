#include "model/awards/Leaderboards.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Dates.hpp"
#include "services/console/LobbyRequests.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/MobileAssetURLResolver.hpp"

namespace kelo {

bool LeaderboardProxy::Board::isStale() const {
    return fetchedAt.isNone() || DateUtils::now() - fetchedAt > DateUtils::MILLISECONDS_IN_A_MINUTE;
}

void LeaderboardProxy::fetchFriendsLeaderboard() {
    List<String> ids = std::vector<String>();
    for (const auto& known : core().proxy<mvcplugins::PlatformProxy>().friendsWithAppInstalled())
        ids.push_back(known->platformProfileId);
    if (_friends.request || ids.empty() || (!_friends.isStale() && !_friends.leaders.empty()))
        return announce(_friends);
    ask(_friends, rt::make<GetLeaderboardFriends>(ids, Q9PeriodType::ALL));
}

void LeaderboardProxy::fetchWorldLeaderboard() {
    if (_world.request || !_world.isStale()) return announce(_world);
    ask(_world, rt::make<GetLeaderboardWorld>(Q9PeriodType::ALL));
}

void LeaderboardProxy::ask(Board& board, Ref<Q9BaseRequest> request) {
    board.request = request;
    request->events.add(Q9GameEvent::COMPLETE, this, &LeaderboardProxy::answered);
    core().proxy<ConsoleProxy>().invokeRequest(request);
}

void LeaderboardProxy::answered(Q9GameEvent& event) {
    for (Board* board : {&_friends, &_world}) {
        if (board->request.get() != event.target) continue;  // for the other board
        const Ref<Q9BaseRequest> request = std::exchange(board->request, nullptr);
        if (auto result = request->response().as<GetLeaderBoardResult>(); request->success() && result) {
            board->leaders = result->Leaders;
            for (const Ref<Leader>& leader : board->leaders)
                leader->ImageUrl = MobileAssetURLResolver::secured(leader->ImageUrl);
            board->fetchedAt = DateUtils::now();
        } else if (request->error() && request->error()->code() == Q9Error::GET_SESSION_FAULT)
            send(NotesAMFService::FATAL_SERVICE_ERROR, request->error());
        else
            logger<LeaderboardProxy>().warning(
                "Failed to fetch a leaderboard: " +
                (request->error() ? request->error()->toString() : "the answer holds none"));
        return announce(*board);
    }
}

void LeaderboardProxy::announce(const Board& board) {
    send(&board == &_friends ? NotesLeaderboard::FRIENDS_LEADERBOARD_FETCHED
                             : NotesLeaderboard::WORLD_LEADERBOARD_FETCHED,
         board.leaders);
}

namespace {

class FetchWorldLeaderboardCommand : public rt::Simple<> {
    void run() override { core().proxy<LeaderboardProxy>().fetchWorldLeaderboard(); }
};

}  // namespace

void bindLeaderboards(rt::Core& core) {
    core.bind<FetchFriendsLeaderboardCommand>(NotesLeaderboard::FETCH_FRIENDS_LEADERBOARD);
    core.bind<FetchWorldLeaderboardCommand>(NotesLeaderboard::FETCH_WORLD_LEADERBOARD);
}

}  // namespace kelo
