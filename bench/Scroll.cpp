// Measures a frame of the scrolling lobby, compared with the same quads in plain OpenGL. The target is small, because
// the driver's painting would hide all other costs.
#include "Bare.hpp"
#include "Machines.hpp"

using namespace bench;

namespace {

class Lobby final : public Contestant {
public:
    Lobby() : _machines(PHONE, 200, 20) {
        remember();
        _machines.loop.after(_machines.stage.get(), 2_s, [this] { _machines.loop.quit(); });
        _machines.loop.run();  // until the pictures have been loaded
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
    constexpr int TILE = 350;             // pixels per side
    setenv("LP_NUM_THREADS", "0", true);  // the software driver paints on this thread, which is less noisy
    Lobby lobby;
    for (int i = 0; i < 3; ++i) lobby.frame(i);
    compareWithBare("scroll vs bare", lobby, lobby.draws(), TILE);
}
