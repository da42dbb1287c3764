#pragma once
#include <deque>

#include "features/slot/CommsBridge.hpp"
#include "kit/Screen.hpp"
#include "kit/Skin.hpp"
#include "runtime/display/Fonts.hpp"
#include "server/Rules.hpp"

// Canyon Rush on a table, without the app: the game's own code and package, and the server's rules on the other end of
// the bridge.

class Table {
public:
    using Screen = std::vector<std::string>;  // its rows

    explicit Table(kelo::DeviceLayout layout, bool isWeb = false);  // the web in what tablets wear
    ~Table();

    void spin(Screen rows = {});  // by a tap on the reels; drawn when none is given
    rt::Value call(std::string_view operation, const std::vector<rt::Value>& arguments) {
        return _game->call(operation, arguments);
    }
    bool pressBack() { return _game->closePaytable(); }  // false: the lobby leads out of the game
    void untilRest(rt::Ms atMost = 15_s);
    template <class Part>  // that lies beside the reels, or the reels themselves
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
    std::deque<Screen> wanted;        // of the next spins
    std::deque<std::string> answers;  // in place of the server's own
    std::vector<std::string> heard;   // what the game has said, in turn
    rt::Ms latency = 80_ms;
    bool isUnreliable = false;  // some answers are late, and some never come: then the lobby begins anew
    kelo::server::Round round;
    double stake = 4000, paid = 0, won = 0;  // hundredths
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
