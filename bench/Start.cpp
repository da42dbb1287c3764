// Measures the way of a new player: from the start of the process over the splash and the login screen into the
// lobby, and then the pop-up with the longest text. Each round has a process of its own, because much is done only
// once per process. The longest turns are measured in processor time of the drawing thread, so that other programs
// don't disturb them.
#include <unistd.h>

#include <array>
#include <filesystem>
#include <iostream>
#include <thread>

#include "common/notes/OverlayNotes.hpp"
#include "Compare.hpp"
#include "features/lobby/screen/Tutorial.hpp"
#include "journeys/Journey.hpp"
#include "kit/Search.hpp"
#include "main/ConfigurationFile.hpp"
#include "main/Start.hpp"
#include "model/locale/Locale.hpp"
#include "Watch.hpp"

using namespace kelo;
using namespace bench;

namespace {

constexpr int ROUNDS = 5;
constexpr unsigned PATIENCE = 300;  // seconds per round

struct Figure {
    const char* name;
    double allowed;
    const char* unit;
};
constexpr Figure FIGURES[] = {
    // in the order in which they are measured
    {"start to splash", 300, "ms"}, {"start to login", 1000, "ms"},
    {"tap to lobby", 500, "ms"},    {"longest frame", 16, "ms"},
    {"largest pop up", 8, "ms"},    {"steady allocations", 0, "in three seconds"},
};
using Road = std::array<double, std::size(FIGURES)>;

rt::Node* guestButton(Desktop& desktop) {
    return kit::find(desktop.stage->root(), "guest");
}

void enterLobby(Desktop& desktop, Watch& watch) {
    for (auto phase : {rt::Pointer::Phase::down, rt::Pointer::Phase::up})
        desktop.window->sigPointer.dispatch({0, phase, kit::middleOf(*guestButton(desktop))});
    watch.await([] { return lobby().proxy<ViewStateProxy>().gameState() == GameState::LOBBY; });
}

Road play(rt::Ms began, int port, const rt::Path& files) {
    Desktop desktop({.offscreen = true, .files = files});
    auto watch = rt::make<Watch>(desktop);
    startApp(withServer(readConfiguration(desktop.folders.install), port));
    watch->await([] { return true; });
    const rt::Ms splash = now() - began;
    watch->takeLongest();

    watch->await([&] { return guestButton(desktop); });
    const rt::Ms login = now() - began;
    std::size_t allocations = watch->allocationsInASecond();

    began = now();
    enterLobby(desktop, *watch);
    const rt::Ms toLobby = now() - began;
    allocations += watch->allocationsInASecond();
    const rt::Ms longest = watch->takeLongest();

    lobby().send(NotesShowSlotsOverlay::SHOW_FATAL_ERROR_OVERLAY, std::string(gettext("_fatalErrorMessage")));
    allocations += watch->allocationsInASecond();
    const rt::Ms popUp = watch->takeLongest();

    watch->close();
    endApp();
    return {splash / 1_ms, login / 1_ms, toLobby / 1_ms, longest / 1_ms, popUp / 1_ms, double(allocations)};
}

// How much of a processor core the app uses while nothing happens, first on its login screen, then in the lobby. This
// needs a window on a real screen.
struct Rest {
    double login, lobby;
};
Rest rest(int port, const rt::Path& files) {
    constexpr rt::Ms TIME = 5_s, DOWNLOADS = 3_s;  // DOWNLOADS: the time in which machines are downloaded
    Desktop desktop({.files = files});
    auto watch = rt::make<Watch>(desktop);
    startApp(withServer(readConfiguration(desktop.folders.install), port));
    auto measure = [&] {
        watch->pass(SETTLING);
        const std::clock_t before = std::clock();
        watch->pass(TIME);
        return double(std::clock() - before) / CLOCKS_PER_SEC * 1_s / TIME * 100;
    };
    watch->await([&] { return guestButton(desktop); });
    const double login = measure();
    lobby().proxy<TutorialProxy>().isCancelled = true;  // the tutorial's arrow would move
    enterLobby(desktop, *watch);
    watch->pass(DOWNLOADS);
    const double lobby = measure();
    watch->close();
    endApp();
    return {login, lobby};
}

using Output = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;
Output run(const std::string& command) {
    return {popen(command.c_str(), "r"), pclose};
}

double readNumber(const Output& output) {
    double number;
    if (std::fscanf(output.get(), "%lf", &number) != 1) throw std::runtime_error("a round failed");
    return number;
}

// Runs a round in a new process, which uses this process's server.
template <class Take>
void playAnew(const std::string& what, int port, Take take) {
    const std::string files = std::filesystem::temp_directory_path() / ("road-" + std::to_string(getpid()));
    take(run(besideProgram("bench-start").text() + " " + what + " " + std::to_string(port) + " " + files));
    std::filesystem::remove_all(files);
}

Rest restAnew(int port) {
    const Output screen =
        run("Xvfb -displayfd 1 -terminate -screen 0 1400x900x24");  // it ends with its only client
    setenv("DISPLAY", (":" + std::to_string(int(readNumber(screen)))).c_str(), true);
    Rest rest;
    playAnew("rest", port, [&](const Output& output) {
        rest.login = readNumber(output);
        rest.lobby = readNumber(output);
    });
    return rest;
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 4) {
        const int port = std::stoi(arguments[2]);
        const rt::Path files(arguments[3]);
        alarm(PATIENCE);
        if (arguments[1] == std::string_view("rest")) {
            const Rest shares = rest(port, files);
            std::cout << shares.login << "\n" << shares.lobby << "\n";
        } else {
            for (double figure : play(std::stod(arguments[1]) * 1_ms, port, files))
                std::cout << figure << "\n";
        }
        return 0;
    }
    rt::Loop loop;
    server::OperatorServer server{{.welcomesPlayers = false}};  // a pop-up would keep others waiting
    if (!server.start()) return 1;
    Road best;
    best.fill(std::numeric_limits<double>::max());
    Rest still{};
    std::thread rounds([&] {
        for (int i = 0; i < times(ROUNDS); ++i)
            playAnew(std::to_string(now() / 1_ms), server.port(), [&](const Output& output) {
                for (double& figure : best) figure = std::min(figure, readNumber(output));
            });
        still = restAnew(server.port());
        loop.post([&] { loop.quit(); });
    });
    loop.run();
    rounds.join();
    for (std::size_t i = 0; i < best.size(); ++i)
        bench::judge(FIGURES[i].name, best[i], FIGURES[i].allowed, FIGURES[i].unit);
    bench::judge("still screen", still.login, 3, "% of a core");
    bench::judge("still lobby", still.lobby, 3, "% of a core");
}
