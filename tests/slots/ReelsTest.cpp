#include "kit/Witness.hpp"
#include "slots/engine/reels/SymbolsLayerMediator.hpp"
#include "slots/engine/wins/WinningSymbolsLayerMediator.hpp"
#include "tests/slots/GameTest.hpp"

using namespace slots;

namespace {

// Three reels with the symbols of Canyon Rush.
struct ThreeReelsSkin : SymbolsLayerSkin {
    inline static Rolling wanted;
    inline static double speed = 2500;
    inline static bool hasExtraTiles = true;
    inline static const IOSAssetsPack* package;

    ThreeReelsSkin() {
        const Textures frames = package->assetsManager->getTexturesWithPrefix("CNR_Wild_");
        numberColumns = 3;
        symbolRect = {138, 132};
        columnWidth = 138;
        columnGap = 12;
        rollingSpeed = speed;
        addExtraTiles = hasExtraTiles;
        reelAnimationDesiredTotalDuration = 1.5_s;
        rolling = wanted;
        reelAnimationBlurY = 8;
        texturesReelAnimation = frames;
        symbolLandingAnimationWithID = {{"S", frames}, {"W", frames}};
    }
};

struct FramesSkin : WinningSymbolsLayerSkin {
    FramesSkin() {
        textStyle = {.family = "VAGRoundedBT", .size = 20};
        numberFreespinAnimationsLoops = 2;
    }
};

class LandingMediator final : public SymbolsLayerMediator {
    using SymbolsLayerMediator::SymbolsLayerMediator;
    bool isReelLandingAnimationAvailableOnReel(int) const override { return true; }
    bool checkBonusElegibility(int reel) const override { return reel < 2; }
};

// The game draws "ST1" itself.
class StackedSymbol final : public SymbolImage {
public:
    StackedSymbol(const ReelLook& look, rt::Point corner)
        : SymbolImage(look, corner), _wild(look.resting[11]) {}
    void show(int symbol, const rt::Texture& texture) override {
        SymbolImage::show(symbol, texture ? texture : _wild);
    }

private:
    const rt::Texture _wild;
};

class StackedReels final : public SymbolsLayer {
    using SymbolsLayer::SymbolsLayer;
    Ref<SymbolImage> getNewSymbolImage(const ReelLook& look, rt::Point corner) override {
        return rt::make<StackedSymbol>(look, corner);
    }
};

class Reels : public GameTest {
protected:
    Reels() {
        ThreeReelsSkin::package = package.get();
        world.loop.setFrameRate(20);  // few frames, because drawing takes most of the time
    }

    Ref<SymbolsLayer> add(SymbolsLayerSkin::Rolling rolling = SymbolsLayerSkin::Rolling::symbols) {
        ThreeReelsSkin::wanted = rolling;
        parts->registerComponent<SymbolsLayer, SymbolsLayer, ThreeReelsSkin>();
        auto reels = parts->getComponentInstanceOf<SymbolsLayer>();
        show(*reels);
        return reels;
    }
    Ref<WinningSymbolsLayer> addWins(const SymbolsLayer& reels) {
        parts->registerComponent<WinningSymbolsLayer, WinningSymbolsLayer, FramesSkin>();
        auto wins = parts->getComponentInstanceOf<WinningSymbolsLayer>();
        show(*wins);
        wins->initChildren(reels.symbolGrid());
        return wins;
    }
    static std::string document(const std::vector<std::string>& reels, const std::string& wins = "",
                                int freeSpins = 0) {
        std::string text = "<SpinResult><Reels>";
        for (const std::string& reel : reels) {
            text += "<Reel><Symbols>";
            std::istringstream symbols(reel);
            for (std::string symbol; symbols >> symbol;) text += "<Symbol>" + symbol + "</Symbol>";
            text += "</Symbols></Reel>";
        }
        return text + "</Reels><Wins>" + wins + "</Wins><FreeSpinsRemaining>" + std::to_string(freeSpins) +
               "</FreeSpinsRemaining></SpinResult>";
    }
    std::string screenOf(const SymbolsLayer& reels) {
        std::string names;
        for (const auto& reel : reels.symbolGrid())
            for (const auto& symbol : reel)
                names += symbol->visible() ? context->symbolIDs[std::size_t(symbol->symbol())] + " " : "- ";
        return names;
    }
};
INSTANTIATE_TEST_SUITE_P(Phone, Reels, testing::Values(kelo::DeviceLayout::PHONE));

}  // namespace

TEST_P(Reels, HoweverTheyRollTheyLandOnTheServersScreen) {
    using enum SymbolsLayerSkin::Rolling;
    context->symbolScalePhone = 0.8;
    // One symbol more than there are rows.
    const auto answer = rt::make<rt::Xml>(document({"A K S W T", "N T A J", "P1 P2 P3 P4"}));
    for (auto [rolling, name] : {std::pair{symbols, "symbols"}, {canvas, "canvas"}, {movie, "movie"}}) {
        auto reels = add(rolling);
        int complete = 0;
        reels->sigReelSpinComplete.add(reels.get(), [&](int) { ++complete; });
        reels->playReelAnimation();
        world.run(800_ms);
        save(std::string("rolling-") + name);
        EXPECT_EQ(screenOf(*reels) == "- - - - - - - - - - - - ", rolling != symbols) << name;
        reels->onUpdateResult(*ResponseReader().readSpin(answer->root()));
        world.run(1.5_s);
        EXPECT_EQ(complete, 3) << name;
        EXPECT_EQ(screenOf(*reels), "A K S W N T A J P1 P2 P3 P4 ") << name;
        const rt::Rect lowest = reels->symbolGrid()[1][3]->boundsIn(*reels);
        EXPECT_EQ(lowest.x, 150) << name;
        EXPECT_EQ(lowest.height, 0.8 * 132) << name;
        save(std::string("landed-") + name);
        reels->leave();
    }
}

TEST_P(Reels, OtherSymbolsRollPastInFreeSpins) {
    context->symbolsRollingOrder = {{"A"}, {"A"}, {"A"}};
    context->freeSpinsRoundReelSymbolIDsOrder = {{"W"}, {"W"}, {"W"}};
    auto reels = add();
    core.add(rt::make<SymbolsLayerMediator>(reels).as<rt::Mediator>());
    begin(1);
    for (const char* symbols : {"W W W W W W W W W W W W ", "A A A A A A A A A A A A "}) {
        reels->playReelAnimation();
        world.run(1_s);
        EXPECT_EQ(screenOf(*reels), symbols);
        reels->resetReelAnimations();
        core.proxy<SlotStatesProxy>().setCurrentMode(SlotGameMode::NORMAL_SPINS);
    }
}

TEST_P(Reels, SymbolsCanShowThatTheyHaveLanded) {
    core.add(rt::make<LandingMediator>(add()).as<rt::Mediator>());
    auto witness = rt::make<kit::Witness>();
    auto reel = [](int index) { return std::to_string(index); };
    witness->hear(NotesSound::PLAY_REEL_LAND_BOTTOM_SOUND, reel);
    core.add(witness.as<rt::Mediator>());
    begin();
    core.send(NotesComponent::SPIN_CLICKED);
    // The scatter on the last reel can't win any more, so it has no landing animation.
    answer(document({"A S T S", "N T A J", "S W P3 P4"}));
    world.run(1650_ms);
    save("landing");
    world.run(500_ms);
    EXPECT_EQ(witness->take(), "0 2 ");
}

TEST_P(Reels, AStopBringsThemToRestAtOnce) {
    auto reels = add();
    int complete = 0;
    reels->sigReelSpinComplete.add(reels.get(), [&](int) { ++complete; });
    reels->playReelAnimation();
    reels->requestUserStopReels();  // before the result is there
    world.run(700_ms);
    reels->onUpdateResult(
        *ResponseReader().readSpin(rt::make<rt::Xml>(document({"A A A A", "K K K K", "J J J J"}))->root()));
    world.run(900_ms);
    EXPECT_EQ(complete, 3);
}

// The first reel is already stopping when the player asks for the stop.
TEST_P(Reels, AStopCountsUntilTheFirstHasLanded) {
    auto reels = add();
    int complete = 0;
    reels->sigReelSpinComplete.add(reels.get(), [&](int) { ++complete; });
    reels->playReelAnimation();
    reels->onUpdateResult(
        *ResponseReader().readSpin(rt::make<rt::Xml>(document({"A A A A", "K K K K", "J J J J"}))->root()));
    world.run(1150_ms);
    EXPECT_EQ(complete, 0);
    reels->requestUserStopReels();
    world.run(550_ms);
    EXPECT_EQ(complete, 3);
}

// The reels don't start together, so a reel may have a shorter way left than the one before it.
TEST_P(Reels, AllOfThemReachTheirPlaceHoweverTheyAreStopped) {
    ThreeReelsSkin::speed = 800;
    auto reels = add();
    ThreeReelsSkin::speed = 2500;
    screen.root().setVisible(false);
    int ends = 0;
    reels->sigReelSpinComplete.add(reels.get(), [&](int reel) { ends += reel == reels->lastReel(); });
    const auto result =
        ResponseReader().readSpin(rt::make<rt::Xml>(document({"A A A A", "K K K K", "J J J J"}))->root());
    int spins = 0;
    for (rt::Ms press = 600_ms; press < 660_ms; press += 10_ms) {
        ++spins;
        reels->playReelAnimation();
        reels->onUpdateResult(*result);
        world.run(press);
        reels->requestUserStopReels();
        while (ends < spins) world.run(20_ms);
        for (const auto& reel : reels->symbolGrid())
            EXPECT_EQ(reel[0]->y(), reel[0]->middle().y) << "stopped after " << press / 1_ms;
        EXPECT_EQ(screenOf(*reels), "A A A A K K K K J J J J ");
    }
}

TEST_P(Reels, AGameMayHideWhatABounceWouldUncover) {
    for (bool isSeen : {true, false}) {
        ThreeReelsSkin::hasExtraTiles = isSeen;
        auto reels = add();
        auto seen = [&] {
            const auto& cells = dynamic_cast<rt::Container&>(reels->childAt(0)).children();
            return std::count_if(cells.begin(), cells.end(),
                                 [](const auto& cell) { return cell->visible(); });
        };
        EXPECT_EQ(seen(), isSeen ? 6 : 4);
        reels->playReelAnimation();
        world.run(500_ms);
        EXPECT_EQ(seen(), 6) << "rolling";
        reels->leave();
    }
    ThreeReelsSkin::hasExtraTiles = true;
}

TEST_P(Reels, WhatLiesOnASymbolStaysWithItsPlace) {
    auto reels = add();
    const auto cell = reels->symbolGrid()[1][2];
    auto badge = rt::make<rt::Image>(rt::Size{20, 20});
    cell->setAttachedObject("badge", badge, {30, -40});
    reels->playReelAnimation();
    world.run(800_ms);
    EXPECT_FALSE(badge->visible());
    reels->resetReelAnimations();
    EXPECT_TRUE(badge->visible());
    cell->setScale(0.5);
    cell->setY(cell->y() + 7);
    world.run(50_ms);
    EXPECT_EQ(badge->scaleX(), 0.5);
    EXPECT_EQ(badge->position(), (rt::Point{cell->x() + 30, cell->y() - 40}));
    cell->setAttachedObjectVisible("badge", false);
    world.run(50_ms);
    EXPECT_FALSE(badge->visible()) << "the game has hidden it";
    cell->removeAttachedObject("badge");
    EXPECT_FALSE(badge->onStage());
}

TEST_P(Reels, SomeSymbolsTheGameDrawsItself) {
    context->symbolIDs.push_back("ST1");
    ThreeReelsSkin::wanted = SymbolsLayerSkin::Rolling::symbols;
    parts->registerComponent<SymbolsLayer, StackedReels, ThreeReelsSkin>();
    auto reels = parts->getComponentInstanceOf<SymbolsLayer>();
    show(*reels);
    reels->playReelAnimation();
    reels->onUpdateResult(*ResponseReader().readSpin(
        rt::make<rt::Xml>(document({"A ST1 ST1 ST1", "N T A J", "P1 P2 P3 P4"}))->root()));
    world.run(2_s);
    EXPECT_EQ(screenOf(*reels), "A ST1 ST1 ST1 N T A J P1 P2 P3 P4 ");
    save("stacked");
}

// For a game whose wheel turns before the first spin is over.
class WheelMediator final : public SymbolsLayerMediator {
public:
    using SymbolsLayerMediator::SymbolsLayerMediator;
    void onSpinComplete() override {
        if (isWheelDone) SymbolsLayerMediator::onSpinComplete();
    }
    bool isWheelDone = false;
};

TEST_P(Reels, AGameSaysLittleAndMayShowSomethingFirst) {
    context->symbolsRollingOrder = {{"A", "K"}, {"K", "J"}, {"J", "A"}};
    parts->registerComponent<SymbolsLayer, SymbolsLayer, SymbolsLayerSkin>();
    auto reels = parts->getComponentInstanceOf<SymbolsLayer>();
    show(*reels);
    EXPECT_EQ(reels->localBounds(), (rt::Rect{0, 0, 3 * 138, 4 * 132})) << "as its strips and pictures are";
    auto mediator = rt::make<WheelMediator>(reels);
    core.add(mediator);
    begin();
    core.send(NotesComponent::SPIN_CLICKED);
    answer(document({"A A A A", "K K K K", "J J J J"}));
    world.run(7_s);
    const auto& states = core.proxy<SlotStatesProxy>();
    EXPECT_EQ(screenOf(*reels), "A A A A K K K K J J J J ");
    EXPECT_FALSE(states.isReadyToSpin());
    mediator->isWheelDone = true;
    mediator->onSpinComplete();
    EXPECT_TRUE(states.isReadyToSpin());
}

TEST_P(Reels, TheAmountOfALineStandsAtItsLeftEnd) {
    auto reels = add();
    auto wins = addWins(*reels);
    auto line = rt::make<WinningLineVO>();
    line->numberOfCoins = 5;
    for (bool isFromRight : {false, true}) {
        line->isFromRight = isFromRight;
        line->symbols = {{isFromRight ? 2 : 0, 1, "A"}, {1, 1, "A"}, {1, 1, "A"}};  // the last one twice
        wins->playWinningSymbolAnimations(*line);
        world.run(100_ms);
        EXPECT_EQ(screen.find("5.00")->boundsIn(*reels).x > 138, isFromRight);
        EXPECT_EQ(wins->getWinningSymbolBoxBounds().size(), 2u);
    }
    save("line");
}

TEST_P(Reels, FreeSpinsGoOnWhenTheWinThatBringsThemIsSkipped) {
    auto reels = add();
    core.add(rt::make<SymbolsLayerMediator>(reels).as<rt::Mediator>());
    core.add(rt::make<WinningSymbolsLayerMediator>(addWins(*reels)).as<rt::Mediator>());
    const auto& states = core.proxy<SlotStatesProxy>();
    screen.root().setVisible(false);
    begin();
    auto winAndSkip = [&](int freeSpins) {
        answerSpin({"A K T S A", "S J J J J", "Q Q S K K", "N T N T N"}, {.remaining = freeSpins});
        while (states.currentState() != SlotGameState::PLAYING_SYMBOL_ANIMATIONS) world.run(20_ms);
        core.send(NotesComponent::SKIP_WIN_ANIMATIONS);
    };
    core.send(NotesComponent::SPIN_CLICKED);
    winAndSkip(7);
    EXPECT_TRUE(states.isFreeSpins());
    EXPECT_EQ(states.currentState(), SlotGameState::STANDING_BY) << "AUTO SPIN waits for wins that have gone";
    core.send(NotesComponent::FREE_AUTO_SPIN_PRESSED);
    winAndSkip(13);
    EXPECT_EQ(events(), "Handshake Spin FreeSpin FreeSpin ");
}

// Each spin has two wins, which a free spin shows twice. The first one has no symbols on the reels.
TEST_P(Reels, WhatFollowsTheWinsDependsOnTheFreeSpinsThatAreLeft) {
    auto reels = add();
    core.add(rt::make<SymbolsLayerMediator>(reels).as<rt::Mediator>());
    core.add(rt::make<WinningSymbolsLayerMediator>(addWins(*reels)).as<rt::Mediator>());
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesComponent::NEXT_WIN_ANIMATION, "win")
        .hear(NotesComponent::SPIN_CLICKED, "spin")
        .hear(NotesApplication::APPLICATION_COUNT_UP_WINNING_REQUEST, "count");
    core.add(witness.as<rt::Mediator>());
    auto& states = core.proxy<SlotStatesProxy>();
    screen.root().setVisible(false);  // only the notifications matter here
    begin();
    auto spin = [&](SlotGameMode mode, int freeSpinsLeft) {
        core.send(NotesComponent::SPIN_CLICKED);
        states.setCurrentMode(mode);
        answer(document({"A K J Q", "A K J Q", "A K J Q"},
                        "<Win><WinType>Odd</WinType><Coins>100</Coins></Win>"
                        "<Win><WinType>Scatter</WinType><Symbol>K</Symbol><Count>3</Count></Win>",
                        freeSpinsLeft));
        while (states.isSpinning()) world.run(20_ms);
        EXPECT_EQ(witness->take(), "spin count ");
    };
    for (const auto& [mode, left, isAuto, next] : {std::tuple{SlotGameMode::NORMAL_SPINS, 0, false, "win "},
                                                   {SlotGameMode::FREE_SPINS, 2, false, "win "},
                                                   {SlotGameMode::FREE_SPINS, 2, true, "spin "},
                                                   {SlotGameMode::FREE_SPINS, 0, true, "count "}}) {
        states.isAutoSpin = isAuto;
        spin(mode, left);
        world.run(8.6_s);
        EXPECT_EQ(witness->take(), std::string("win win win win ") + next);
    }
    EXPECT_EQ(states.currentMode(), SlotGameMode::NORMAL_SPINS);

    spin(SlotGameMode::NORMAL_SPINS, 0);
    core.send(NotesComponent::BET_ONE_CLICKED);  // before the first win
    world.run(3_s);
    EXPECT_EQ(witness->take(), "");
    EXPECT_EQ(states.currentState(), SlotGameState::STANDING_BY);
}
