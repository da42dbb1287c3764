// The road of a new player, from the start of the process through the splash and the login screen into the lobby, and the
// pop-up with the most words. Each round is a process of its own, since much is done only once in each. Frames are
// counted as work of the drawing thread, so that other programs don't spoil them.
#include <unistd.h>

#include <array>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <thread>

#include "common/notes/OverlayNotes.hpp"
#include "Compare.hpp"
#include "journeys/Journey.hpp"
#include "kit/Search.hpp"
#include "main/ConfigurationFile.hpp"
#include "main/Start.hpp"
#include "runtime/display/Renderer.hpp"
#include "shell/locale/Locale.hpp"

using namespace kelo;

static thread_local std::size_t s_allocations = 0;

[[gnu::noinline]] void* operator new(std::size_t size) {
    ++s_allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}

namespace {

using Milliseconds = std::chrono::duration<double, std::milli>;

constexpr int ROUNDS = 5;
constexpr unsigned PATIENCE = 30;  // seconds of a round

struct Figure {
    const char* name;
    double allowed;
    const char* unit;
};
constexpr Figure FIGURES[] = {
    // in the order of the road
    {"start to splash", 300, "ms"}, {"start to login", 1000, "ms"},
    {"tap to lobby", 500, "ms"},    {"longest frame", 16, "ms"},
    {"largest pop up", 8, "ms"},    {"steady allocations", 0, "in three seconds"},
};
using Road = std::array<double, std::size(FIGURES)>;

double now() {
    return Milliseconds(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Sees each frame when it has been drawn, and what the thread has worked since the one before.
class Watch : public rt::Object, public rt::Loop::Screen {
public:
    explicit Watch(Machine& machine) : _machine(machine) { machine.loop.show(this); }
    void onClose() override { _machine.loop.show(_machine.stage.get()); }

    void await(std::function<bool()> isSeen) {
        _isSeen = std::move(isSeen);
        _machine.loop.run();
    }
    void pass(rt::Ms time) {
        _machine.loop.after(this, time, [this] { _machine.loop.quit(); });
        await([] { return false; });
    }
    std::size_t allocationsInASecond() {
        pass(rt::Ms{1000});  // until movements have ended
        _machine.loop.after(this, rt::Ms{1000}, [this] { _machine.loop.quit(); });
        const std::size_t before = s_allocations;
        _machine.loop.run();
        return s_allocations - before;
    }
    double takeLongest() { return std::exchange(_longest, 0); }

private:
    bool isWaiting() const override { return _machine.stage->isWaiting(); }
    void frame(double seconds) override {
        _machine.stage->frame(seconds);
        auto worked = bench::ThreadClock::now();
        _longest = std::max(_longest, Milliseconds(worked - std::exchange(_worked, worked)).count());
        if (_machine.stage->renderer().draws() && _isSeen()) _machine.loop.quit();
    }

    Machine& _machine;
    std::function<bool()> _isSeen;
    std::chrono::nanoseconds _worked{};
    double _longest = 0;
};

Road play(double began, int port, const rt::Path& files) {
    Machine machine({.offscreen = true, .files = files});
    auto watch = rt::make<Watch>(machine);
    startApp(withServer(readConfiguration(machine.folders.install), port));
    watch->await([] { return true; });
    const double splash = now() - began;
    watch->takeLongest();

    auto guest = [&] { return kit::find(machine.stage->root(), "guest"); };
    watch->await(guest);
    const double login = now() - began;
    std::size_t allocations = watch->allocationsInASecond();

    began = now();
    for (auto phase : {rt::Pointer::Phase::down, rt::Pointer::Phase::up})
        machine.window->sigPointer.dispatch({0, phase, kit::middleOf(*guest())});
    watch->await([] { return lobby().proxy<ViewStateProxy>().gameState() == GameState::LOBBY; });
    const double toLobby = now() - began;
    allocations += watch->allocationsInASecond();
    const double longest = watch->takeLongest();

    lobby().send(NotesShowSlotsOverlay::SHOW_FATAL_ERROR_OVERLAY, std::string(gettext("_fatalErrorMessage")));
    allocations += watch->allocationsInASecond();
    const double popUp = watch->takeLongest();

    watch->close();
    endApp();
    return {splash, login, toLobby, longest, popUp, double(allocations)};
}

// In a process of its own, against the server of this one.
Road playAnew(int port) {
    const std::string files = std::filesystem::temp_directory_path() / ("road-" + std::to_string(getpid()));
    const std::string command = besideProgram("bench-start").text() + " " + std::to_string(now()) + " " +
                                std::to_string(port) + " " + files + " 2>/dev/null";
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> output(popen(command.c_str(), "r"), pclose);
    Road road;
    for (double& figure : road)
        if (std::fscanf(output.get(), "%lf", &figure) != 1) throw std::runtime_error("a round failed");
    std::filesystem::remove_all(files);
    return road;
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 4) {
        alarm(PATIENCE);
        for (double figure : play(std::stod(arguments[1]), std::stoi(arguments[2]), rt::Path(arguments[3])))
            std::cout << figure << "\n";
        return 0;
    }
    rt::Loop loop;
    server::OperatorServer server{{}};
    if (!server.start()) return 1;
    Road best;
    best.fill(std::numeric_limits<double>::max());
    std::thread rounds([&] {
        for (int i = 0; i < ROUNDS; ++i) {
            Road road = playAnew(server.port());
            for (std::size_t j = 0; j < best.size(); ++j) best[j] = std::min(best[j], road[j]);
        }
        loop.post([&] { loop.quit(); });
    });
    loop.run();
    rounds.join();
    for (std::size_t i = 0; i < best.size(); ++i)
        bench::judge(FIGURES[i].name, best[i], FIGURES[i].allowed, FIGURES[i].unit);
}
