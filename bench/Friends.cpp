// How long the player waits for the friend selector, with very many friends.
#include "Compare.hpp"
#include "features/social/FriendSelector.hpp"
#include "features/social/Register.hpp"
#include "Machines.hpp"

using namespace bench;

int main() {
    constexpr int FRIENDS = 5000, ROUNDS = 5;
    Machines machines(Machines::STAGE, 1, 1);
    kelo::registerSocial(Core::get("bench"));
    kelo::Friends friends;
    for (int i = 0; i < FRIENDS; ++i) {
        friends.push_back(make<kelo::Q9PlatformFriendVO>());
        friends.back()->platformProfileId = friends.back()->lastName = std::to_string(i);
        friends.back()->firstName = "Friend";
    }
    double best = 1e9;
    for (int i = 0; i < ROUNDS; ++i) {
        const auto began = std::chrono::steady_clock::now();
        auto selector = machines.stage->root().add(make<kelo::MultiFriendSelectorOverlayView>(
            *machines.assets, kelo::FriendSelectorSetupVO{.friends = friends, .allFriends = friends}));
        machines.stage->frame(1. / 60);
        const std::chrono::duration<double, std::milli> past = std::chrono::steady_clock::now() - began;
        best = std::min(best, past.count());
        selector->close();
    }
    judge("friend selector", best, 100, "ms");
}
