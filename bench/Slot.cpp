// Measures a slot in the running app: how soon the player can spin after the tap on its tile, how much the reels and
// a big win demand of the drawing thread, and whether all memory is freed when the player has left. The server runs
// in its own process.
#include <unistd.h>

#include <filesystem>
#include <iostream>
#include <thread>

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "journeys/Journey.hpp"
#include "kit/Search.hpp"
#include "main/ConfigurationFile.hpp"
#include "main/Start.hpp"
#include "model/machines/Slots.hpp"
#include "Watch.hpp"

using namespace kelo;
using namespace bench;

namespace {

constexpr unsigned PATIENCE = 300;  // seconds

class Player {
public:
    Player(int port, const rt::Path& files) : _desktop({.offscreen = true, .files = files}) {
        startApp(withServer(readConfiguration(_desktop.folders.install), port));
        watch->await([&] { return find("guest"); });
        tap("guest");
        watch->await([] { return !lobby().proxy<LobbyIconsProxy>().slotLobbyItems().empty(); });
        watch->pass(3_s);
    }
    ~Player() {
        watch->close();
        endApp();
    }

    rt::Ms open() {  // returns the time until the player can spin
        const rt::Ms began = now();
        lobby().send(NotesLobby::SLOT_ICON_SELECTED, tileOf("canyonrush"));
        watch->await([&] { return find("reels"); });
        return now() - began;
    }
    void leave() {
        lobby().send(NotesViewState::GO_TO_LOBBY_SCREEN);
        watch->await([] { return lobby().proxy<ViewStateProxy>().gameState() == GameState::LOBBY; });
        watch->pass(200_ms);
    }
    void tap(const char* name) {
        watch->await([&] { return _desktop.loop.runMs() >= _desktop.stage->touches().calmFrom(); });
        for (auto phase : {rt::Pointer::Phase::down, rt::Pointer::Phase::up})
            _desktop.window->sigPointer.dispatch({0, phase, kit::middleOf(*find(name))});
    }

private:
    rt::Node* find(const char* name) { return kit::find(_desktop.stage->root(), name); }
    static Ref<ILobbyItemModel> tileOf(const char* slot) {
        for (const auto& tile : lobby().proxy<LobbyIconsProxy>().slotLobbyItems())
            if (tile->slot->id() == slot) return tile;
        throw std::runtime_error("there is no such machine");
    }

    Desktop _desktop;

public:
    const rt::Ref<Watch> watch = rt::make<Watch>(_desktop);
};

void play(int port, const rt::Path& files) {
    constexpr int SETTLING_ROUNDS = 40, ROUNDS = 40;
    Player player(port, files);
    player.watch->takeLongest();
    const rt::Ms first = player.open();
    player.watch->pass(SETTLING);
    const rt::Ms firstTurn = player.watch->takeLongest();

    // All reels spin from 0.5 to 0.9 seconds after the tap; then the result is shown. The lower of two measurements
    // counts, because the button to the store changes its label now and then.
    player.tap("reels");
    player.watch->pass(500_ms);
    const std::size_t half = player.watch->allocationsIn(150_ms);
    const double rolling = double(std::min(half, player.watch->allocationsIn(150_ms)));
    player.watch->pass(8_s);  // the server was told to give a big win, which lets coins rain
    const rt::Ms shower = player.watch->takeLongest();

    rt::Ms later = first;
    // Returns what the app holds in the lobby, in KB. What the process holds tells less: it also depends on how the heap
    // is cut up, and on when the graphics driver lets go of textures.
    auto comeAndGo = [&](int rounds) {
        for (int i = 0; i < times(rounds); ++i) {
            later = std::min(later, player.open());
            player.leave();
        }
        return double(s_held) / 1024;
    };
    player.leave();
    const double before = comeAndGo(SETTLING_ROUNDS), left = comeAndGo(ROUNDS) - before;
    judge("first opening", first / 1_ms, 300, "ms");
    judge("its longest turn", firstTurn / 1_ms, 60, "ms");  // software drawing is slow to clear a fresh atlas
    judge("later openings", later / 1_ms, 200, "ms");
    judge("rolling allocations", rolling, 0, "in 0.15 seconds");
    judge("coin shower", shower / 1_ms, 16, "ms");
    judge("slot memory", std::max(0., left), 20, "KB in forty rounds");
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 3) {
        alarm(PATIENCE);
        play(std::stoi(arguments[1]), rt::Path(arguments[2]));
        return 0;
    }
    rt::Loop loop;
    // The welcome's coins would be counted up during the test.
    server::OperatorServer server{{.welcomesPlayers = false}};
    if (!server.start()) return 1;
    server.rules->forceScreen({"P1 P1 P1 P1 P1", "P1 P1 P1 P1 P1", "K Q N T J", "K Q N T J"});
    const std::string files = std::filesystem::temp_directory_path() / ("slot-" + std::to_string(getpid()));
    int result = 0;
    std::thread player([&] {
        result = std::system(
            (besideProgram("bench-slot").text() + " " + std::to_string(server.port()) + " " + files).c_str());
        loop.post([&] { loop.quit(); });
    });
    loop.run();
    player.join();
    std::filesystem::remove_all(files);
    return result != 0;
}
