// Measures the longest turn of the drawing thread while the player flicks through fifty machines whose pictures are
// just arriving.
#include "Compare.hpp"
#include "Machines.hpp"

using namespace bench;

int main() {
    constexpr int MACHINES = 50, STEP = 60;  // STEP: points per frame
    Ms longest{};
    for (int round = 0; round < times(3); ++round) {
        Machines machines(Machines::STAGE, MACHINES, MACHINES);
        auto worked = ThreadClock::now();
        Ms longestOfRound{};
        double at = 0;
        machines.loop.sigTurn.add(machines.stage.get(), [&] {
            const auto now = ThreadClock::now();
            longestOfRound = std::max<Ms>(longestOfRound, now - std::exchange(worked, now));
        });
        machines.list->onFrame(machines.list.get(), [&] {
            machines.list->scrollTo(at += STEP);
            if (at > MACHINES * 350) machines.loop.quit();
        });
        machines.loop.run();
        longest = round ? std::min(longest, longestOfRound) : longestOfRound;
    }
    judge("arriving pictures", longest / 1_ms, 16, "ms");
}
