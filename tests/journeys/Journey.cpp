#include "journeys/Journey.hpp"

#include <filesystem>
#include <iomanip>
#include <iostream>

#include "common/utils/Text.hpp"
#include "kit/Search.hpp"
#include "main/ConfigurationFile.hpp"
#include "main/Start.hpp"
#include "runtime/display/Button.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/file/File.hpp"

using namespace kelo;

rt::Value withServer(const rt::Value& settings, int port) {
    rt::Value changed = rt::Value::map();
    for (const auto& [key, value] : settings.members())
        changed.set(
            key, StringTools::replace(value.toText(), "localhost:8090", "localhost:" + std::to_string(port)));
    return changed;
}

Journey::Journey(Equipment equipment) : _with(std::move(equipment)), _port(_with.friendsPort) {}

void Journey::startApp() {
    _began = std::chrono::steady_clock::now();
    if (!_port) {  // the device's store needs the port before the server starts
        rt::Loop loop;
        if (!server.start(0)) throw std::runtime_error("no port is free");
        _port = server.port();
        server.stop();
    }
    _desktop.emplace(Desktop::Options{.device = _with.device,
                                      .offscreen = true,
                                      .server = "http://localhost:" + std::to_string(_port),
                                      .files = _with.files / _with.name,
                                      .isSecond = _with.friendsPort > 0});
    if (!_with.friendsPort && !server.start(_port)) throw std::runtime_error("the server's port is taken");
    kelo::startApp(withServer(readConfiguration(_desktop->folders.install), _port));
    rt::Stage& stage = *_desktop->stage;  // the scene appears behind the start picture, which then leaves
    run(20_s, [&] { return !stage.root().children().empty() && stage.top().children().empty(); });
    takePicture("splash");
    awaitScreen(GameState::LOGIN, std::exchange(_isFirstStart, false) ? "login" : "login-later");
}

void Journey::quitApp() {
    if (!_desktop) return;
    endApp();
    server.stop();  // before the desktop, on whose loop it answers
    _desktop.reset();
}

// ---- Seeing

void Journey::awaitScreen(GameState state, const std::string& sight) {
    awaitSight(sight, [state] { return lobby().proxy<ViewStateProxy>().gameState() == state; });
}

void Journey::await(const std::string& nameOrText, const std::string& sight, rt::Ms settling) {
    awaitSight(
        sight, [&] { return kit::find(_desktop->stage->root(), nameOrText); }, PATIENCE, settling);
}

void Journey::awaitGrown(const std::string& text, const std::string& sight) {
    constexpr double ALMOST = 0.9;
    awaitSight(sight, [&] {
        const rt::Node* node = kit::find(_desktop->stage->root(), text);
        return node && node->boundsIn(_desktop->stage->root()).width > ALMOST * node->localBounds().width;
    });
}

void Journey::awaitSight(const std::string& sight, const std::function<bool()>& isThere, rt::Ms patience,
                         rt::Ms settling) {
    run(patience, isThere);
    // The sight was still there from before the tap, which then took it away.
    if (!isThere()) run(patience, isThere);
    if (!isThere()) {
        takePicture("instead-of-" + sight);
        savePictures();
        throw std::runtime_error("never saw the " + sight + " on a " + _with.name);
    }
    const rt::Ms past = std::chrono::steady_clock::now() - _began;
    std::cout << _with.name << ", " << sight << ": " << std::fixed << std::setprecision(0) << past / 1_ms
              << " ms\n";
    run(settling, [] { return false; });
    takePicture(sight);
    savePictures();
}

void Journey::run(rt::Ms atMost, const std::function<bool()>& isOver) {
    struct Waiter : rt::Object {};
    auto waiter = rt::make<Waiter>();
    rt::Loop& loop = _desktop->loop;
    loop.after(waiter.get(), atMost, [&] { loop.quit(); });
    loop.every(waiter.get(), 1_ms, [&] {
        if (isOver()) loop.quit();
    });
    loop.run();
}

void Journey::takePicture(const std::string& sight) {
    _pictures.emplace_back(sight, _desktop->stage->picture());
}

void Journey::savePictures() {  // not earlier, because it takes longer than a login
    if (_with.shots.empty()) return _pictures.clear();
    rt::Path folder(std::filesystem::absolute(_with.shots).lexically_normal().string());
    for (const auto& [sight, pixels] : std::exchange(_pictures, {}))
        if (auto failure =
                rt::file::write(folder / (_with.name + "-" + sight + ".png"), rt::encodePicture(pixels)))
            throw *failure;
}

// ---- Acting

// Whether a tap on this node reaches it, or the part of which it is a label.
bool Journey::isInReach(const rt::Node& node) const {
    const rt::Node* top = _desktop->stage->root().hit(kit::middleOf(node));
    return top && (node.isWithin(*top) || top->isWithin(*node.parent()));
}

void Journey::tap(std::string_view nameOrText) {
    constexpr rt::Ms LEAVING = 5_s;  // time for what covers the node to leave
    rt::Node* node = nullptr;
    const rt::Touches& touches = _desktop->stage->touches();
    run(PATIENCE, [&] { return !touches.areWaiting() && _desktop->loop.runMs() >= touches.calmFrom(); });
    run(PATIENCE, [&] {
        const auto button = dynamic_cast<rt::Button*>(kit::find(_desktop->stage->root(), nameOrText));
        return !button || button->enabled();
    });
    run(LEAVING, [&] {
        node = kit::find(_desktop->stage->root(), nameOrText);
        return node && isInReach(*node);
    });
    if (!node) throw std::runtime_error("not on the screen: " + std::string(nameOrText));
    _began = std::chrono::steady_clock::now();
    for (auto phase : {rt::Pointer::Phase::down, rt::Pointer::Phase::up})
        _desktop->window->sigPointer.dispatch({0, phase, kit::middleOf(*node)});
}

void Journey::type(std::string_view field, const std::string& text) {
    constexpr rt::Ms TAP = 50_ms;  // time until the field has the focus
    tap(field);
    run(TAP, [] { return false; });
    _desktop->window->sigKey.dispatch(rt::Key::end);
    _desktop->window->sigText.dispatch(text);
}

void Journey::showKeyboard(bool isShown) {
    constexpr std::uint32_t COLOUR = 0x0F2845;
    constexpr double PART = 0.47;  // of the screen
    const rt::Size screen = _desktop->stage->size(), size{screen.width, PART * screen.height};
    const double top = screen.height - size.height;
    _desktop->window->setKeyboardRect(isShown ? rt::Rect{0, top, size.width, size.height} : rt::Rect());
    rt::Container& above = _desktop->stage->top();
    if (!isShown) return above.removeAll();
    auto keyboard = above.add(rt::make<rt::Image>(size, COLOUR));
    keyboard->setY(top);
    keyboard->setTouchable(false);  // the fields beneath it can still be chosen
}

void Journey::seek(std::string_view nameOrText) {
    constexpr int PATIENCE = 20;  // flicks
    auto isInSight = [&] {
        rt::Node* node = kit::find(_desktop->stage->root(), nameOrText);
        const auto [width, height] = _desktop->stage->size();
        return node && rt::Rect{0, 0, width, height}.contains(kit::middleOf(*node));
    };
    for (int i = 0; i < PATIENCE; ++i) {
        run(2_s, [] { return false; });  // until nothing covers the list and it rests
        if (isInSight()) return;
        flick(-0.3);
    }
}

void Journey::flick(double way) {
    constexpr int STEPS = 12;
    const auto [width, height] = _desktop->stage->size();
    for (int step = 0; step <= STEPS + 1; ++step) {
        const rt::Point at{width * (0.5 - way / 2 + way * std::min(step, STEPS) / STEPS), height / 2};
        const auto phase = step == 0      ? rt::Pointer::Phase::down
                           : step > STEPS ? rt::Pointer::Phase::up
                                          : rt::Pointer::Phase::moved;
        _desktop->window->sigPointer.dispatch({0, phase, at});
        run(16_ms, [] { return false; });
    }
}
