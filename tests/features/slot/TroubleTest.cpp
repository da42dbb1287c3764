#include "features/slot/SlotLoading.hpp"
#include "kit/Witness.hpp"
#include "kit/Zip.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/file/File.hpp"
#include "runtime/record/Describe.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "SlotInTheApp.hpp"

using namespace kelo;

// A slot that fails at the place that the test has chosen.
struct FaultySlot : ISlotGame {
    inline static std::string s_fault;
    inline static ICommsBridge* s_bridge = nullptr;
    static void pass(const char* place) {
        if (s_fault == place) rt::fail(0, std::string("Broken in ") + place);
    }

    Ref<rt::Node> createSlotView(const Ref<SlotLaunch>&, const Ref<rt::Assets>& assets) override {
        pass("createSlotView");
        auto view = rt::make<rt::Container>();
        view->add(rt::make<rt::Image>(assets->texture("scene")));
        view->onFrame(this, [this] {
            if (++_frames <= FRAMES) pass("each frame");
        });
        return view;
    }
    void setCommsBridge(const Ref<ICommsBridge>& bridge) override {
        pass("setCommsBridge");
        s_bridge = bridge.get();
        bridge->responder.add(this, [] { pass("an answer"); });
        if (s_fault == "silence") return;
        bridge->sender.dispatch(rt::Value::map({{"event", "Handshake"}, {"gameSkin", "pocketsevens"}}));
    }
    void destroy() override { pass("destroy"); }

    static constexpr int FRAMES = 3;

private:
    int _frames = 0;
};
BOOST_DESCRIBE_STRUCT(FaultySlot, (), ())

namespace {

struct TroubleWithASlot : SlotInTheApp {
    const rt::Value wager = rt::Value::map(
        {{"event", "Spin"}, {"gameSkin", "pocketsevens"}, {"coinSize", 4000}, {"numberOfCoins", "1"}});

    TroubleWithASlot() {
        rt::types().add<FaultySlot>();
        const auto folder = std::filesystem::path(rules->options.files.text()) / "slots/android/slots";
        std::filesystem::remove_all(folder);
        std::filesystem::create_directory(folder);
        std::filesystem::copy_file(FAULTY_MODULE, folder / "slot_pocketsevens.1.module");
    }
};

}  // namespace

TEST_P(TroubleWithASlot, EndsInTheLobby) {
    for (int i = 0; i < FaultySlot::FRAMES; ++i) world.expectError("Broken in each frame");
    download();
    for (std::string fault : {"createSlotView", "setCommsBridge", "an answer", "each frame", "silence",
                              "no server", "no server, as a message from the lobby tells already"}) {
        FaultySlot::s_fault = fault;
        if (fault == "no server") world.server.refuse("/Slots/amf", kit::FakeServer::ALWAYS);
        if (fault.ends_with("already"))
            lobby().send(NotesAMFService::FATAL_SERVICE_ERROR, rt::make<Q9Error>(Q9Error::AMF_SERVICE_FAULT));
        select();
        for (int i = 0; i < 200 && !screen.find("OK"); ++i) world.run(FRAME);
        world.run(3_s);
        world.loop.sleep(60_s);  // it goes on failing while the player reads
        world.run(2_s);
        screen.tap("OK");
        world.run(1_s);
        EXPECT_TRUE(isIn(GameState::LOBBY)) << fault;
        EXPECT_FALSE(screen.find("OK")) << fault << ": one message is enough";
    }
    world.server.mend();
    FaultySlot::s_fault = "destroy";
    play();
    app->back();
    EXPECT_TRUE(isIn(GameState::LOBBY));
}

TEST_P(TroubleWithASlot, IsLeftByTheBackKeyWhenItsMessageIsSweptAway) {
    download();
    FaultySlot::s_fault = "silence";
    select();
    world.run(2_s);
    app->back();
    EXPECT_TRUE(isIn(GameState::PLAYING_SLOT)) << "it may still begin";
    world.run(45_s);
    ASSERT_TRUE(screen.find("OK"));
    lobby().proxy<OverlayProxy>().closeAll();
    app->back();
    EXPECT_TRUE(isIn(GameState::LOBBY));
}

// The slot would otherwise take the old answer for the answer to its next spin.
TEST_P(TroubleWithASlot, HearsNoAnswerFromBeforeItBeganAnew) {
    constexpr rt::Ms ANSWER = 3_s;
    download();
    FaultySlot::s_fault = "";
    play();
    Ref<ICommsBridge> bridge(FaultySlot::s_bridge);
    int answers = 0;
    bridge->responder.add(bridge.get(), [&] { ++answers; });
    world.server.delay("/Slots/amf", ANSWER);
    bridge->sender.dispatch(wager);
    world.run(FRAME);
    lobby().send(NotesSlots::RESET_SLOT, 100_ms);
    world.run(2 * ANSWER);
    EXPECT_EQ(answers, 0);
    EXPECT_GT(player().Xp, 0);
    EXPECT_EQ(xp(), player().Xp);
    EXPECT_EQ(coins(), player().Coins);
    bridge->sender.dispatch(wager);
    world.run(ANSWER);
    EXPECT_EQ(answers, 1);
}

TEST_P(TroubleWithASlot, TellsOfALevelThatWasReachedBehindItsBack) {
    constexpr rt::Ms ANSWER = 3_s;
    download();
    FaultySlot::s_fault = "";
    for (const bool isLost : {false, true}) {
        const std::size_t level = isLost ? 2 : 1;
        play();
        player().Xp = rules->specification->Levels[level]->RequiredXp - 1;
        isLost ? world.server.staySilent("/Slots/amf") : world.server.delay("/Slots/amf", ANSWER);
        FaultySlot::s_bridge->sender.dispatch(wager);
        world.run(FRAME);
        app->back();
        if (isLost) {
            world.run(30_s);
            awaitSight("OK");
            screen.tap("OK");
        }
        awaitSight("Level " + std::to_string(level + 1));
        screen.tap("COLLECT");
        world.run(5_s);
        EXPECT_EQ(coins(), player().Coins);
        EXPECT_EQ(xp(), player().Xp);
        lobby().proxy<OverlayProxy>().closeAll();
    }
}

// Card games do this.
TEST_P(TroubleWithASlot, LosesNoLevelWhenItAsksTwiceBeforeItTellsOfAnything) {
    download();
    FaultySlot::s_fault = "";
    play();
    player().Xp = rules->specification->Levels[1]->RequiredXp - 1;
    ICommsBridge& bridge = *FaultySlot::s_bridge;
    for (int hand = 0; hand < 2; ++hand) {
        rules->forceScreen(LOSING);
        bridge.sender.dispatch(wager);
        world.run(1_s);
        EXPECT_FALSE(screen.find("Level 2"));
    }
    bridge.updateBalance.dispatch();
    bridge.spinComplete.dispatch();
    awaitSight("Level 2");
    EXPECT_EQ(xp(), player().Xp);
    screen.tap("COLLECT");
    world.run(3_s);
    EXPECT_EQ(coins(), player().Coins);
}

INSTANTIATE_TEST_SUITE_P(Layouts, TroubleWithASlot, kit::LAYOUTS, kit::nameOfLayout);

TEST(StakesOfASlot, AreInWhatItIsKnownForOrInWhatItSays) {
    const rt::Value pence = true, dollars = false, nothing;
    const struct {
        const char* slot;
        rt::Value ownWord;
        bool isPenceBased;
    } CASES[] = {{"pellora", pence, false},     {"HiddenHoard", dollars, true}, {"blackjack", dollars, true},
                 {"fizzbrook", nothing, false}, {"fizzbrook", pence, true},     {"canyonrush", nothing, true},
                 {"canyonrush", dollars, false}};
    for (const auto& [slot, ownWord, expected] : CASES)
        EXPECT_EQ(isPenceBased(slot, ownWord), expected) << slot;
}

// The code of such a slot is part of the app, and its assets are a plain archive.
TEST(SlotOnAnAppleDevice, IsMadeOfWhatTheAppHas) {
    kit::World world;
    rt::Fonts fonts;
    kit::Screen screen{world, {64, 64}};
    rt::types().add<FaultySlot>();
    FaultySlot::s_fault = "";
    const auto apple = rt::make<kit::FakeApp>(kit::APPLE);
    setCurrentLayout(DeviceLayout::PHONE);
    auto skin = rt::make<LobbyMetaDataSlotSkin>("pocketsevens");
    skin->skinVersion = "1";
    auto machine = rt::make<IosSlotModel>(skin, nullptr);
    rt::file::write(machine->release().embeddedSlotFile(), *rt::file::read(rt::Path(FAULTY_MODULE)));

    rt::Core& core = rt::Core::get("lobby");
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesSlots::ACTIVE_SLOT_LOAD_COMPLETE, "loaded")
        .hear(NotesSlots::ACTIVE_SLOT_LOAD_ERROR, "failed");
    core.add(witness);
    core.add(rt::make<MobileActiveSlotLoadingProxy>());
    rt::Ref<ActiveSlot> slot;
    auto load = [&] {
        slot = rt::make<ActiveSlot>(machine);
        core.proxy<MobileActiveSlotLoadingProxy>().loadSlot(slot);
        world.run(1_s);
        return witness->take();
    };
    EXPECT_EQ(load(), "failed ") << "without its assets";
    const std::string png(
        rt::asText(rt::encodePicture({1, 1, rt::PixelFormat::rgba8888, {0x12, 0x34, 0x56, 0xFF}})));
    const char* manifest =
        "<assets><bitmaps><bitmap textureFormat='HighColor'> scene </bitmap></bitmaps></assets>";
    rt::file::write(machine->assetsFile(),
                    rt::asBytes(kit::zipped({{"manifest.xml", manifest}, {"scene.png", png}})));
    EXPECT_EQ(load(), "loaded ");
    screen.root().add(*slot->initialiseSlot(rt::make<SlotLaunch>()));
    EXPECT_EQ(screen.colourAt({0, 0}), 0x103452u) << "in the format that the manifest asks for";
}
