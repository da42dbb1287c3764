/*
 * Compares the whole text a Trail writes while a note passes through a macro, its two steps and a
 * mediator. One step sends at once and the other after a second, so both forms of a line appear.
 */
#include "kit/Trail.hpp"

#include <sstream>

#include "kit/World.hpp"

using namespace rt;

namespace {

constexpr Note<> TAPPED{"Test::TAPPED"};
constexpr Note<double> COINS{"Test::COINS"};

struct ShowCommand : Simple<> {
    void run() override { send(COINS, 5); }
};
struct AskCommand : Async<> {
    void run() override {
        loop().after(this, 1_s, [this] {
            send(COINS, 7);
            complete();
        });
    }
};
struct ShowAndAskCommand : AsyncMacro {
    void init() override { steps<ShowCommand, AskCommand>(); }
};
struct CoinsMediator : Mediator {
    CoinsMediator() : Mediator("coins") { on(COINS, &CoinsMediator::show); }
    void show() {}
};

}  // namespace

TEST(Trail, NamesWhoSendsAndWhoHearsInTheirOrder) {
    kit::World world;
    Core& core = Core::get("test");
    core.bind<ShowAndAskCommand>(TAPPED);
    core.add(make<CoinsMediator>());
    std::ostringstream lines;
    kit::Trail trail(lines);
    core.send(TAPPED);
    world.run(2_s);
    // COINS(5) is sent while TAPPED is still being handled and is indented below its sender.
    // COINS(7) comes from a timer, so it starts at the margin and names the command and its macro
    // instead.
    EXPECT_EQ(lines.str(), R"(Test::TAPPED
  ShowAndAskCommand
    ShowCommand
      Test::COINS(5)
        CoinsMediator
    AskCommand
Test::COINS(7) from AskCommand of ShowAndAskCommand
  CoinsMediator
)");
}
