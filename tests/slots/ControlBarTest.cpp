#include "kit/Witness.hpp"
#include "slots/engine/controlbar/ControlBarMediator.hpp"
#include "tests/slots/GameTest.hpp"

using namespace slots;

namespace {

struct BarSkin : ControlBarSkin {
    BarSkin() {
        textStyle = {.family = "FuturaLT", .size = 14, .colour = 0xFFFFFF, .bold = true};
        fontSizeForCoinSelection = fontSizeForFreeSpinCounter = 17;
        isAllPays = true;
    }
};

class Bars : public GameTest {
protected:
    Bars() {
        if (isPhone)
            parts->registerComponent<ControlBar, PhoneControlBar, BarSkin>();
        else
            parts->registerComponent<ControlBar, TabletControlBar, BarSkin>();
    }
    void begin(int freeSpins = 0) {
        auto bar = parts->getComponentInstanceOf<ControlBar>();
        show(*bar, context->gameBounds.height - bar->height());
        core.add(rt::make<ControlBarMediator>(bar).as<rt::Mediator>());
        witness->hear(NotesComponent::SPIN_CLICKED, "spin").hear(NotesComponent::SKIP_WIN_ANIMATIONS, "skip");
        core.add(witness.as<rt::Mediator>());
        GameTest::begin(freeSpins);
        world.run(rt::Ms{1500});
        events();
    }
    void setState(SlotGameState state) { states().setCurrentState(state); }
    SlotStatesProxy& states() { return core.proxy<SlotStatesProxy>(); }
    Ref<kit::Witness> witness = rt::make<kit::Witness>();
};
INSTANTIATE_TEST_SUITE_P(Layouts, Bars,
                         testing::Values(kelo::DeviceLayout::PHONE, kelo::DeviceLayout::TABLET),
                         [](const auto& test) { return std::string(kelo::valueOf(test.param)); });

}  // namespace

TEST_P(Bars, ThePlayerSetsHisBetAndSpins) {
    begin();
    save("bar");
    EXPECT_TRUE(screen.find("200"));
    screen.tap("more coins");
    EXPECT_TRUE(screen.find("400"));
    screen.tap("more coins");
    screen.tap("more coins");  // phones go on with the smallest
    EXPECT_EQ(core.proxy<SlotDataProxy>().coinSize(), isPhone ? 40 : 1000);
    EXPECT_EQ(isEnabled("more coins"), isPhone);
    screen.tap("spin");
    EXPECT_EQ(requests.at(0)["coinSize"].toReal(), isPhone ? 4000 : 100000);
    setState(SlotGameState::PLAYING_INTRO_REEL_ANIMATIONS);
    EXPECT_FALSE(isEnabled("spin") || isEnabled("paytable") || isEnabled("more coins"));
    screen.tap("spin");
    EXPECT_EQ(events(), "Spin ");
}

TEST_P(Bars, FreeSpinsHaveButtonsOfTheirOwn) {
    begin(3);
    save("bar-free");
    EXPECT_TRUE(screen.find("3"));
    EXPECT_FALSE(screen.find("spin") || isEnabled("paytable"));
    screen.tap("free spin");
    EXPECT_EQ(events(), "FreeSpin ");
    setState(SlotGameState::PLAYING_LOOP_REEL_ANIMATIONS);
    EXPECT_FALSE(isEnabled("free spin") || isEnabled("auto spin"));

    answerSpin({"A K T S A", "S J J J J", "Q Q S K K", "N T N T N"}, {.remaining = 9});
    EXPECT_TRUE(screen.find("2")) << "those that it has won are not yet news";
    states().setCurrentMode(SlotGameMode::NORMAL_SPINS);
    states().setCurrentMode(SlotGameMode::FREE_SPINS);  // while the bar is still on its way
    world.run(rt::Ms{1200});
    EXPECT_TRUE(screen.find("9"));
    states().setCurrentMode(SlotGameMode::NORMAL_SPINS);
    world.run(rt::Ms{1200});
    screen.tap("spin");
    EXPECT_LT(screen.find("spin")->boundsIn(screen.root()).bottom(), size.height);
}

TEST_P(Bars, APressDuringABonusWinOrTheEndOfARoundOnlySkipsIt) {
    context->canToggleAutoSpin = true;
    begin(1);
    answerSpin({"A K T P1 A", "A J J J J", "Q A A K K", "N T N T N"});
    setState(SlotGameState::PLAYING_SYMBOL_ANIMATIONS);
    screen.tap("free spin");
    EXPECT_EQ(witness->take(), "skip ");
    setState(SlotGameState::AWAITING_PLAYER_INPUT);
    screen.tap("auto spin");
    EXPECT_EQ(witness->take(), "skip ");

    states().setCurrentMode(SlotGameMode::NORMAL_SPINS);
    world.run(rt::Ms{1200});
    states().showingBonusWin = true;
    setState(SlotGameState::PLAYING_SYMBOL_ANIMATIONS);
    EXPECT_FALSE(isEnabled("paytable"));
    screen.tap("spin");
    screen.tap("bet max");
    EXPECT_EQ(witness->take(), "skip skip ");
}
