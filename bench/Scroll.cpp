// A frame of the scrolling lobby against the same quads as bare OpenGL. The target is small, for the driver's painting
// would hide the rest.
#include "Bare.hpp"
#include "Compare.hpp"
#include "Machines.hpp"

using namespace bench;

namespace {

// As many draws as the scene took, each with a texture of its own.
std::vector<Run> evenRuns(int quads, int draws) {
    std::vector<Run> runs;
    for (int i = 0; i < draws; ++i) {
        const int first = quads * i / draws;
        runs.push_back({i, first, quads * (i + 1) / draws - first});
    }
    return runs;
}

class Lobby final : public Contestant {
public:
    Lobby() : _machines({TARGET, TARGET}, 200, 20) {
        remember();
        _machines.loop.after(_machines.stage.get(), 2000_ms, [this] { _machines.loop.quit(); });
        _machines.loop.run();  // until the pictures are there
    }
    void frame(int number) override {
        constexpr int FROM = 5000, WAY = 200;
        _machines.list->scrollTo(FROM + number % WAY);
        _machines.stage->frame(1. / 60);
        glFinish();
    }
    int draws() const { return _machines.stage->renderer().draws(); }

private:
    Machines _machines;
};

}  // namespace

int main() {
    setenv("LP_NUM_THREADS", "0", true);  // the software driver paints on this thread, which is less noisy
    Lobby lobby;
    int number = 0;
    for (int i = 0; i < 3; ++i) lobby.frame(++number);
    std::vector<Vertex> vertices = verticesOfFrame();
    std::printf("  %zu quads in %d draws\n", vertices.size() / 4, lobby.draws());
    Bare bare(vertices, evenRuns(int(vertices.size() / 4), lobby.draws()));
    auto draw = [&](Contestant& contestant) {
        return [&] {
            contestant.select();
            contestant.frame(++number);
        };
    };
    bench::compare<bench::ThreadClock>("scroll vs bare", draw(lobby), draw(bare), 20, 500);
}
