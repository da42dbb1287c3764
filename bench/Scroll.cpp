// A frame of the scrolling lobby against the same quads as bare OpenGL. The target is small, for the driver's painting
// would hide the rest.
#include "Bare.hpp"
#include "Machines.hpp"

using namespace bench;

namespace {

class Lobby final : public Contestant {
public:
    Lobby() : _machines(PHONE, 200, 20) {
        remember();
        _machines.loop.after(_machines.stage.get(), 2_s, [this] { _machines.loop.quit(); });
        _machines.loop.run();  // until the pictures are there
    }
    void frame(int number) override {
        constexpr int FROM = 5000, WAY = 200;
        _machines.list->scrollTo(FROM + number % WAY);
        _machines.stage->frame(1_s / 60);
        glFinish();
    }
    int draws() const { return _machines.stage->renderer().draws(); }

private:
    Machines _machines;
};

}  // namespace

int main() {
    constexpr int TILE = 350;             // pixels a side
    setenv("LP_NUM_THREADS", "0", true);  // the software driver paints on this thread, which is less noisy
    Lobby lobby;
    for (int i = 0; i < 3; ++i) lobby.frame(i);
    compareWithBare("scroll vs bare", lobby, lobby.draws(), TILE);
}
