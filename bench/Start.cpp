// The road of a new player, from the start of the process through the splash and the login screen into the lobby, and the
// pop-up with the most words. Each round is a process of its own, since much is done only once in each. Turns of the
// loop, which frames wait for, are counted as work of the drawing thread, so that other programs don't spoil them.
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
constexpr rt::Ms SETTLING{2000};   // until movements and late answers have ended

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

// Sees each frame when it has been drawn, and what the thread works in each turn.
class Watch : public rt::Object, public rt::Loop::Screen {
public:
    explicit Watch(Machine& machine) : _machine(machine) {
        machine.loop.show(this);
        machine.loop.sigTurn.add(this, &Watch::measure);
    }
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
        pass(SETTLING);
        _machine.loop.after(this, rt::Ms{1000}, [this] { _machine.loop.quit(); });
        const std::size_t before = s_allocations;
        _machine.loop.run();
        return s_allocations - before;
    }
    double takeLongest() { return std::exchange(_longest, 0); }

private:
    void measure() {
        const auto worked = bench::ThreadClock::now();
        _longest = std::max(_longest, Milliseconds(worked - std::exchange(_worked, worked)).count());
    }
    bool isWaiting() const override { return _machine.stage->isWaiting(); }
    void frame(double seconds) override {
        _machine.stage->frame(seconds);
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

// How much of a core the whole app takes while its login screen rests in the window of a real screen.
double rest(int port, const rt::Path& files) {
    constexpr rt::Ms TIME{5000};
    Machine machine({.files = files});
    auto watch = rt::make<Watch>(machine);
    startApp(withServer(readConfiguration(machine.folders.install), port));
    watch->await([&] { return kit::find(machine.stage->root(), "guest"); });
    watch->pass(SETTLING);
    const std::clock_t before = std::clock();
    watch->pass(TIME);
    const double seconds = double(std::clock() - before) / CLOCKS_PER_SEC;
    watch->close();
    endApp();
    return seconds * 1000 / TIME.count * 100;
}

using Output = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;
Output run(const std::string& command) {
    return {popen((command + " 2>/dev/null").c_str(), "r"), pclose};
}

double readNumber(const Output& output) {
    double number;
    if (std::fscanf(output.get(), "%lf", &number) != 1) throw std::runtime_error("a round failed");
    return number;
}

// In a process of its own, against the server of this one.
template <class Take>
void playAnew(const std::string& what, int port, Take take) {
    const std::string files = std::filesystem::temp_directory_path() / ("road-" + std::to_string(getpid()));
    take(run(besideProgram("bench-start").text() + " " + what + " " + std::to_string(port) + " " + files));
    std::filesystem::remove_all(files);
}

double restAnew(int port) {
    const Output screen =
        run("Xvfb -displayfd 1 -terminate -screen 0 1400x900x24");  // ends with its only client
    setenv("DISPLAY", (":" + std::to_string(int(readNumber(screen)))).c_str(), true);
    double share;
    playAnew("rest", port, [&](const Output& output) { share = readNumber(output); });
    return share;
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 4) {
        const int port = std::stoi(arguments[2]);
        const rt::Path files(arguments[3]);
        alarm(PATIENCE);
        if (arguments[1] == std::string_view("rest"))
            std::cout << rest(port, files) << "\n";
        else
            for (double figure : play(std::stod(arguments[1]), port, files)) std::cout << figure << "\n";
        return 0;
    }
    rt::Loop loop;
    server::OperatorServer server{{}};
    if (!server.start()) return 1;
    Road best;
    best.fill(std::numeric_limits<double>::max());
    double still = 0;
    std::thread rounds([&] {
        for (int i = 0; i < ROUNDS; ++i)
            playAnew(std::to_string(now()), server.port(), [&](const Output& output) {
                for (double& figure : best) figure = std::min(figure, readNumber(output));
            });
        still = restAnew(server.port());
        loop.post([&] { loop.quit(); });
    });
    loop.run();
    rounds.join();
    for (std::size_t i = 0; i < best.size(); ++i)
        bench::judge(FIGURES[i].name, best[i], FIGURES[i].allowed, FIGURES[i].unit);
    bench::judge("still screen", still, 3, "% of a core");
}
