// Measures how long a player with very many friends waits for the friend selector.
#include "Compare.hpp"
#include "features/social/FriendSelector.hpp"
#include "Machines.hpp"

using namespace bench;

int main() {
    constexpr int FRIENDS = 5000;
    Machines machines(Machines::STAGE, 1, 1);
    kelo::Friends friends;
    for (int i = 0; i < FRIENDS; ++i) {
        friends.push_back(make<kelo::Q9PlatformFriendVO>());
        // The number makes each friend's id and last name unique, while all share a first name.
        friends.back()->platformProfileId = friends.back()->lastName = std::to_string(i);
        friends.back()->firstName = "Friend";
    }
    // The friends exist by now, so only building the overlay and its first frame count. This is
    // elapsed time, which includes any waiting, unlike ThreadClock.
    const auto began = std::chrono::steady_clock::now();
    machines.stage->root().add(make<kelo::MultiFriendSelectorOverlayView>(
        *machines.assets, kelo::FriendSelectorSetupVO{.friends = friends, .allFriends = friends}));
    machines.stage->frame(1_s / 60);
    const Ms past = std::chrono::steady_clock::now() - began;
    judge("friend selector", past / 1_ms, 100, "ms");
}
