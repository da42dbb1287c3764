#pragma once
#include "common/contracts/Lobby.hpp"
#include "services/console/ConsoleProxy.hpp"

namespace kelo {

// Who has won most: among the player's friends, and in the world. Each board is fetched at most once a minute.
class LeaderboardProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "LeaderboardProxy";

    void fetchFriendsLeaderboard();
    void fetchWorldLeaderboard();
    void reset();  // the friends were those of the player who leaves

private:
    struct Board {
        List<Leader> leaders;
        Date fetchedAt;              // by the device's clock
        Ref<Q9BaseRequest> request;  // on its way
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
class ResetLeaderboardCommand : public rt::Simple<> {
    void run() override { core().proxy<LeaderboardProxy>().reset(); }
};

void bindLeaderboards(rt::Core& core);

}  // namespace kelo
