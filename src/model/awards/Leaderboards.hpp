#pragma once
#include "common/contracts/Lobby.hpp"
#include "services/console/ConsoleProxy.hpp"

namespace kelo {

// The leaderboards of the player's friends and of the world. Each is fetched at most once a minute.
class LeaderboardProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "LeaderboardProxy";

    void fetchFriendsLeaderboard();
    void fetchWorldLeaderboard();

private:
    struct Board {
        List<Leader> leaders;
        Date fetchedAt;              // by the device's clock
        Ref<Q9BaseRequest> request;  // null while none is under way
        bool isStale() const;
    };
    void ask(Board& board, Ref<Q9BaseRequest> request);
    void answered(Q9GameEvent& event);
    void announce(const Board& board);

    Board _friends, _world;
};

class FetchFriendsLeaderboardCommand : public rt::Simple<> {
    void run() override { core().proxy<LeaderboardProxy>().fetchFriendsLeaderboard(); }
};

void bindLeaderboards(rt::Core& core);

}  // namespace kelo
