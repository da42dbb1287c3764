// tour [FOLDER]: plays the app as a new player, offscreen and against a server of its own, on a phone and on a tablet.
// Says how long each step took, and leaves pictures of the screens in the folder.

#include <filesystem>
#include <iomanip>
#include <iostream>

#include "app/main/Configuration.hpp"
#include "app/main/Lobby.hpp"
#include "app/main/Machine.hpp"
#include "app/notifications/LoginNotes.hpp"
#include "app/ViewState.hpp"
#include "kit/Search.hpp"
#include "locale/Locale.hpp"
#include "runtime/display/Picture.hpp"
#include "server/OperatorServer.hpp"
#include "service/MobileSessionProxy.hpp"
#include "utils/Text.hpp"

using namespace kelo;

namespace {

rt::Value withServer(const rt::Value& settings, const std::string& host) {
    rt::Value changed = rt::Value::map();
    for (const auto& [key, value] : settings.members())
        changed.set(key, StringTools::replace(value.toText(), "localhost:8090", host));
    return changed;
}

class Tour {
public:
    Tour(rt::DeviceProfile device, std::string name, rt::Path files, std::string shots)
        : _name(std::move(name)),
          _shots(std::move(shots)),
          _began(std::chrono::steady_clock::now()),
          _machine({.device = std::move(device), .offscreen = true, .files = files / _name}) {
        if (!_server.start()) throw std::runtime_error("no port is free");
    }

    // A new player comes in.
    void play() {
        reachLogin();
        tap("guest");
        awaitSight("lobby", [] { return lobby().proxy<ViewStateProxy>().gameState() == GameState::LOBBY; });
        endApp();
    }
    // The server is gone when the player wants to come in; the message leads back to a screen that works.
    void loseServer() {
        reachLogin();
        _server.stop();
        tap("guest");
        const std::string button = kelo::gettext("_ok");
        awaitSight("no-server", [&] { return isShown(button); });
        tap(button);
        awaitSight("login-again", [&] { return isShown("guest") && !isShown(button); });
        endApp();
    }
    // The player signs out while the lobby is still loading: no late answer may complain.
    void leaveEarly() {
        reachLogin();
        tap("guest");
        bool hasLeft = false;
        awaitSight("left-early", [&] {
            if (!hasLeft && lobby().proxy<MobileSessionProxy>().isLoggedIn()) {
                hasLeft = true;
                lobby().send(NotesGuest::GUEST_LOGOUT);
            }
            return hasLeft;
        });
        if (!isShown("guest") || isShown(kelo::gettext("_ok")))
            throw std::runtime_error("a logout did not lead to the login screen");
        endApp();
    }

private:
    void reachLogin() {
        startApp(withServer(readConfiguration(_machine.folders.install),
                            "localhost:" + std::to_string(_server.port())));
        awaitSight("splash", [this] { return !_machine.stage->root().children().empty(); });
        awaitSight("login", [] { return lobby().proxy<ViewStateProxy>().gameState() == GameState::LOGIN; });
    }
    bool isShown(std::string_view what) { return kit::find(_machine.stage->root(), what); }
    template <class Condition>
    void awaitSight(const std::string& sight, Condition condition) {
        static constexpr rt::Ms PATIENCE{20000}, SETTLING{600};
        double begin = _machine.loop.runMs();
        auto waiter = rt::make<Waiter>();
        _machine.loop.every(waiter.get(), rt::Ms{1}, [&] {
            if (condition() || _machine.loop.runMs() > begin + PATIENCE.count) _machine.loop.quit();
        });
        _machine.loop.run();
        waiter->close();
        if (!condition()) throw std::runtime_error("never saw the " + sight + " on a " + _name);
        std::chrono::duration<double, std::milli> past = std::chrono::steady_clock::now() - _began;
        std::cout << _name << ", " << sight << ": " << std::fixed << std::setprecision(0) << past.count()
                  << " ms\n";

        auto settling = rt::make<Waiter>();  // until movements have ended
        _machine.loop.after(settling.get(), SETTLING, [this] { _machine.loop.quit(); });
        _machine.loop.run();
        save(sight);
        _began = std::chrono::steady_clock::now();
    }
    void tap(std::string_view what) {
        rt::Node* node = kit::find(_machine.stage->root(), what);
        if (!node) throw std::runtime_error("not on the screen: " + std::string(what));
        for (auto phase : {rt::Pointer::Phase::down, rt::Pointer::Phase::up})
            _machine.window->sigPointer.dispatch({0, phase, kit::middleOf(*node)});
    }
    void save(const std::string& sight) {
        if (_shots.empty()) return;
        rt::Path folder(std::filesystem::absolute(_shots).lexically_normal().string());
        if (auto failure = rt::file::write(folder / (_name + "-" + sight + ".png"),
                                           rt::encodePicture(_machine.stage->picture())))
            throw *failure;
    }

    struct Waiter : rt::Object {};
    const std::string _name, _shots;
    std::chrono::steady_clock::time_point _began;
    Machine _machine;
    server::OperatorServer _server{{}};
};

}  // namespace

int main(int count, char** arguments) {
    const std::string files =
        (std::filesystem::temp_directory_path() / ("tour-" + std::to_string(getpid()))).string();
    const std::string shots = count > 1 ? arguments[1] : "";
    int result = 0;
    try {
        for (const auto& [name, device] :
             {std::pair{"phone", rt::DeviceProfile::PHONE}, {"tablet", rt::DeviceProfile::TABLET}})
            Tour(device, name, rt::Path(files), shots).play();
        Tour(rt::DeviceProfile::PHONE, "phone", rt::Path(files), shots).loseServer();
        Tour(rt::DeviceProfile::PHONE, "phone", rt::Path(files), shots).leaveEarly();
    } catch (const std::exception& error) {
        std::cerr << "tour: " << error.what() << "\n";
        result = 1;
    }
    std::filesystem::remove_all(files);
    return result;
}
