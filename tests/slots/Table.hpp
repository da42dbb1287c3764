#pragma once
#include <deque>

#include "features/slot/CommsBridge.hpp"
#include "kit/Screen.hpp"
#include "kit/Skin.hpp"
#include "runtime/display/Fonts.hpp"
#include "server/Rules.hpp"

// Runs Canyon Rush without the app, like a game on a test bench: its own code and package, with the server's rules at
// the other end of the bridge.

class Table {
public:
    using Screen = std::vector<std::string>;  // its rows

    explicit Table(kelo::DeviceLayout layout, bool isWeb = false);  // the web uses the tablet's pictures
    ~Table();

    void spin(Screen rows = {});  // taps the reels; without rows, the result is random
    rt::Value call(std::string_view operation, const std::vector<rt::Value>& arguments) {
        return _game->call(operation, arguments);
    }
    void reset() { _bridge->resetGame.dispatch(); }
    bool pressBack() { return _game->closePaytable(); }  // false: the lobby then leaves the game
    void tell(const std::string& document) { _bridge->responder.dispatch(rt::make<rt::Xml>(document)); }
    void untilRest(rt::Ms atMost = 15_s);
    template <class Part>  // the reels, or a component beside them
    Part& part() {
        for (const auto& node : screen.find("reels")->parent()->children())
            if (auto* found = dynamic_cast<Part*>(node.get())) return *found;
        throw std::runtime_error("The game lacks a part");
    }
    void save(const std::string& name) { screen.save(name + "-" + std::string(kelo::valueOf(layout))); }

    const kelo::DeviceLayout layout;
    kit::World world;
    rt::Fonts fonts;
    kit::Screen screen;
    std::deque<Screen> wanted;        // results for the next spins
    std::deque<std::string> answers;  // replace those of the server's rules
    std::vector<std::string> heard;   // the game's requests and signals, in order
    rt::Ms latency = 80_ms;
    bool isUnreliable = false;  // some answers are late, others never come, and the game is reset
    kelo::server::Round round;
    double stake = 4000, paid = 0, won = 0;  // in hundredths of a coin
    int spins = 0;

private:
    void serve(const rt::Value& request);
    void expectNoHoles();
    std::uint64_t draw(std::uint64_t below);
    std::string play(const rt::Value& request);

    struct Ear : rt::Object {};
    const rt::Ref<Ear> _ear = rt::make<Ear>();
    rt::Ref<kelo::ISlotGame> _game;
    rt::Ref<kelo::ICommsBridge> _bridge = rt::make<kelo::ICommsBridge>();
    std::uint64_t _seed = 1;
};
