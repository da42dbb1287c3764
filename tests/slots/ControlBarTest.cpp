#include "kit/Witness.hpp"
#include "slots/canyonrush/Configuration.hpp"
#include "slots/canyonrush/ControlBar.hpp"
#include "slots/canyonrush/Results.hpp"
#include "tests/slots/GameTest.hpp"

using namespace slots;

namespace {

// With buttons that only some games have.
struct AllButtonsSkin : canyonrush::ControlBarSkin_canyonrush {
    inline static const IOSAssetsPack* package;
    AllButtonsSkin() {
        const ButtonSkin look{package->assetsManager->getTexture("btn_close")};
        ButtonSkinBetMinButton = ButtonSkinGambleButton = ButtonSkinMinusLineButton =
            ButtonSkinPlusLineButton = ButtonSkinCoinSizePanelButton = look;
        fontColorForCoinSelection = 0xFFC500;
        isAllPays = false;
    }
};

class Bars : public GameTest {
protected:
    Bars() : GameTest(std::make_unique<canyonrush::ResponseReader_canyonrush>()) {}
    void begin(int freeSpins = 0) {
        canyonrush::registerControlBar(*parts);
        auto bar = parts->getComponentInstanceOf<ControlBar>();
        show(*bar, context->gameBounds.height - bar->height());
        core.add(rt::make<canyonrush::ControlBarMediator_canyonrush>(bar).as<rt::Mediator>());
        witness->hear(NotesComponent::SPIN_CLICKED, "spin").hear(NotesComponent::SKIP_WIN_ANIMATIONS, "skip");
        core.add(witness.as<rt::Mediator>());
        GameTest::begin(freeSpins);
        world.run(rt::Ms(freeSpins ? 1100 : 450));  // until the bar has changed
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
    screen.tap("more coins");  // on phones, the smallest size follows the largest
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
    states().setCurrentMode(SlotGameMode::FREE_SPINS);  // while the bar is still sliding
    world.run(1.2_s);
    EXPECT_TRUE(screen.find("9"));
    states().setCurrentMode(SlotGameMode::NORMAL_SPINS);
    world.run(1.2_s);
    screen.tap("spin");
    EXPECT_LT(screen.find("spin")->boundsIn(screen.root()).bottom(), size.height);
}

TEST_P(Bars, AutoSpinGoesOnUntilTheNextSpinByHand) {
    begin(3);
    for (int presses = 0; presses < 2; ++presses) {
        screen.tap("auto spin");
        setState(SlotGameState::PLAYING_LOOP_REEL_ANIMATIONS);
        EXPECT_TRUE(states().isAutoSpin);
        EXPECT_FALSE(isEnabled("auto spin"));
        setState(SlotGameState::PLAYING_SYMBOL_ANIMATIONS);
    }
    screen.tap("free spin");
    EXPECT_FALSE(states().isAutoSpin);
    EXPECT_EQ(events(), "FreeSpin FreeSpin FreeSpin ");
}

TEST_P(Bars, AGameMayLetThePlayerToggleAutoSpinAtAnyTime) {
    context->canToggleAutoSpin = true;
    begin(3);
    screen.tap("auto spin");
    for (auto state :
         {SlotGameState::PLAYING_LOOP_REEL_ANIMATIONS, SlotGameState::PLAYING_SYMBOL_ANIMATIONS}) {
        setState(state);
        for (bool isAuto : {false, true}) {
            screen.tap("auto spin");
            EXPECT_EQ(states().isAutoSpin, isAuto);
        }
    }
    EXPECT_EQ(events(), "FreeSpin ") << "the next one starts by itself";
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
    world.run(100_ms);
    EXPECT_FALSE(screen.find("spin")) << "before the bar is out of sight";
    world.run(1.1_s);
    states().showingBonusWin = true;
    setState(SlotGameState::PLAYING_SYMBOL_ANIMATIONS);
    EXPECT_FALSE(isEnabled("paytable"));
    screen.tap("spin");
    screen.tap("bet max");
    EXPECT_EQ(witness->take(), "skip skip ");
}

TEST_P(Bars, EverythingRestsWhileADialogSpeaksOfFreeSpins) {
    using Notes = canyonrush::NotesComponent_canyonrush;
    begin(3);
    core.send(Notes::BONUS_INTRO_DIALOG_SHOWN);
    setState(SlotGameState::PLAYING_SYMBOL_ANIMATIONS);
    EXPECT_FALSE(isEnabled("free spin") || isEnabled("auto spin"));
    core.send(Notes::BONUS_INTRO_DIALOG_HIDDEN);
    EXPECT_TRUE(isEnabled("free spin") && isEnabled("auto spin"));
}

// Phones have no room for these texts.
TEST_P(Bars, TheTabletTellsEachWinInWords) {
    if (isPhone) return;
    begin();
    auto says = [&](const char* text) {
        world.run(450_ms);
        EXPECT_TRUE(screen.find(text)) << text;
    };
    says("Click SPIN to play!");
    says("Bet 200.00");
    setState(SlotGameState::PLAYING_LOOP_REEL_ANIMATIONS);
    says("Good luck!");
    auto show = [&](const std::string& win) {
        answer("<SpinResult><GrossWin>123456</GrossWin><Reels/><Wins><Win>" + win +
               "</Win></Wins></SpinResult>");
        core.send(NotesComponent::FINAL_REEL_SPIN_COMPLETE);
        core.send(NotesComponent::NEXT_WIN_ANIMATION);
    };
    show("<WinType>AllPays</WinType><Coins>250</Coins><Multiplier>2</Multiplier>");
    says("ALL PAYS AT 2X WINS 5.00");
    says("Win 1,234.56");
    show("<WinType>AllPays</WinType><Coins>250</Coins>");
    says("ALL PAYS WINS 2.50");
    show("<WinType>Scatter</WinType><Coins>300</Coins>");
    says("Scatter win wins 3.00");
    show("<WinType>Scatter</WinType><Coins>0</Coins><Multiplier>3</Multiplier>");
    says("Scatter win");
    setState(SlotGameState::STANDING_BY);
    screen.tap("less coins");
    says("Win 0.00");
}

TEST_P(Bars, TheSecondBrandsTabletHasNoButtonForTheHighestBet) {
    if (isPhone) return;
    context->vendor = SlotConfigConstants::VENDOR_NIGHTWHIRL;
    begin();
    save("bar-nightwhirl");
    EXPECT_FALSE(screen.find("bet max"));
    screen.tap("more coins");
    screen.tap("spin");
    EXPECT_EQ(requests.at(0)["coinSize"].toReal(), 40000);
    states().setCurrentMode(SlotGameMode::FREE_SPINS);
    world.run(1.1_s);
    save("bar-nightwhirl-free");
}

TEST_P(Bars, TheBetCountsFixedLinesToo) {
    if (isPhone) return;
    context->minBetLines = context->maxBetLines = context->initialBetLines = 20;
    AllButtonsSkin::package = package.get();
    parts->registerComponent<ControlBar, TabletControlBar, AllButtonsSkin>();
    auto bar = parts->getComponentInstanceOf<ControlBar>();
    show(*bar);
    core.add(rt::make<ControlBarMediator>(bar).as<rt::Mediator>());
    GameTest::begin();
    EXPECT_TRUE(screen.find("Bet 20 x 200"));
}

TEST_P(Bars, AGameMayHaveButtonsForLinesAndGambles) {
    context->maxBetLines = 9;
    context->betLineIncrement = 2;
    AllButtonsSkin::package = package.get();
    parts->registerComponent<ControlBar, PhoneControlBar, AllButtonsSkin>();
    if (!isPhone) parts->registerComponent<ControlBar, TabletControlBar, AllButtonsSkin>();
    auto bar = parts->getComponentInstanceOf<ControlBar>();
    show(*bar, context->gameBounds.height - bar->height());
    core.add(rt::make<ControlBarMediator>(bar).as<rt::Mediator>());
    witness->hear(NotesComponent::GAMBLE_BUTTON_CLICKED, "gamble")
        .hear(NotesComponent::COIN_SIZE_WINDOW_CLICKED, "window")
        .hear(NotesComponent::DISPLAY_WIN_LINE_COUNT, [](int lines) { return std::to_string(lines); });
    core.add(witness.as<rt::Mediator>());
    GameTest::begin();
    EXPECT_EQ(dynamic_cast<rt::Text&>(*screen.find("200")).style().colour, 0xFFC500u);
    EXPECT_EQ(bool(screen.find("1")), isPhone) << "the number of lines";
    double x = 0;  // a game must place them itself
    for (const char* button : {"less lines", "more lines", "coin sizes"})
        screen.find(button)->setPosition({x += 250, -100});

    for (const char* button : {"more lines", "more lines", "less lines", "less lines", "less lines"})
        screen.tap(button);
    screen.tap("coin sizes");
    EXPECT_EQ(witness->take(), "3 5 3 1 1 window ");
    EXPECT_FALSE(screen.find("gamble"));
    core.send(NotesComponent::SHOW_GAMBLE_BUTTON);
    EXPECT_FALSE(screen.find("bet max"));
    save("bar-all");
    screen.tap("gamble");
    EXPECT_EQ(witness->take(), "gamble ");
    EXPECT_TRUE(screen.find("bet max"));
}
