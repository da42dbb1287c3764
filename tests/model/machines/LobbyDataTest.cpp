#include "common/notes/LobbyNotes.hpp"
#include "kit/LogLines.hpp"
#include "kit/Witness.hpp"
#include "kit/World.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/machines/Slots.hpp"
#include "services/network/FakeConnection.hpp"
#include "services/network/MobileSessionProxy.hpp"

using namespace kelo;

namespace {

Ref<LobbyMetaDataSlotSkin> onlySkin(const std::string& entry, bool isGameControl = false,
                                    const std::string& flags = R"("wrapperversion": "w1")") {
    auto lobby =
        readLobbyMetaData(R"({"flags": {)" + flags + R"(}, "skins": [)" + entry + "]}", isGameControl);
    return lobby->skins.empty() ? nullptr : lobby->skins[0];
}

struct SlotsTest : testing::Test {
    SlotsTest() {
        witness->hear(NotesLobby::REBUILD_LOBBY_ICONS, "rebuild")
            .hear(NotesMetaData::LOAD_METADATA_SERVICE, "load");
        core.add(witness);
        core.add(rt::make<MobileSessionProxy>(connection));
        core.add(rt::make<DeviceProxy>());
        core.add(rt::make<MetaDataProxy>());
        core.add(rt::make<SlotsProxy>());
        core.proxy<DeviceProxy>().paymentPlatform = Q9PaymentPlatform::GOOGLE_PLAY;
        core.bind<ProcessSlotModelsCommand>(NotesSlots::PROCESS_SLOT_MODELS);
    }
    void apply(const std::string& document) {
        core.proxy<MetaDataProxy>().setMetaData(readLobbyMetaData(document, false));
        core.send(NotesSlots::PROCESS_SLOT_MODELS);
    }
    SlotsProxy& slots() { return core.proxy<SlotsProxy>(); }

    kit::World world;
    Ref<FakeConnection> connection = rt::make<FakeConnection>();
    rt::Core& core = rt::Core::get("lobby");
    Ref<kit::Witness> witness = rt::make<kit::Witness>();
};

}  // namespace

TEST(LobbyMetaData, ABadMachineCostsOnlyItself) {
    kit::World world;
    kit::LogLines log;
    auto lobby = readLobbyMetaData(R"({"RefreshInterval": "30", "flags": {"haunted": false}, "skins": [
        {"skin": "one"}, {"name": "nobody"}, {"skin": "../etc"}, {"skin": "x", "skin_version": "a/b"},
        {"skin": "y", "flags": "isnew"}, {"skin": "two"}]})",
                                   false);
    ASSERT_EQ(lobby->skins.size(), 2u);
    EXPECT_EQ(lobby->skins[1]->skinID, "two");
    EXPECT_EQ(lobby->skins[1]->skinVersion, "-1");
    EXPECT_EQ(lobby->refreshInterval, 30_s);
    EXPECT_TRUE(lobby->hasFlag("haunted")) << "its presence counts, not its value";
    EXPECT_NE(log.take().find("Ignoring slot skin: [Error: 0, Slots must at least have a skin ID.]"),
              std::string::npos);
    EXPECT_EQ(readLobbyMetaData("{}", false)->refreshInterval, 60_s);
    for (const char* damaged : {"", "null", "[]", R"({"skins": 3})"})
        EXPECT_THROW(readLobbyMetaData(damaged, false), rt::Error) << damaged;
}

TEST(LobbyMetaData, FlagsDecideHowATileLooksAndWhatRunsIt) {
    kit::World world;
    using Size = LobbySkinStyleSize;
    struct Case {
        const char* flags;
        Size size;
        bool isTessel;
        const char* wrapper;
    };
    for (auto [flags, size, isTessel, wrapper] :
         {Case{R"(, "flags": ["grid2x2", "isnew"])", Size::QUAD, false, "w1"},
          {R"(, "flags": ["grid2x2", "grid1x2"])", Size::TOWER, false, "w1"},
          {R"(, "flags": ["tessel"])", Size::SQUARE, true, "w1"},
          {R"(, "flags": ["updatedtessel"])", Size::SQUARE, true, "w2"},
          {"", Size::SQUARE, false, ""}}) {
        auto skin = onlySkin(std::string(R"({"skin": "a")") + flags + "}", false,
                             R"("wrapperversion": "w1", "updatedwrapperversion": "w2")");
        EXPECT_EQ(skin->size(), size) << flags;
        EXPECT_EQ(skin->isTessel, isTessel) << flags;
        EXPECT_EQ(skin->wrapperVersion, wrapper) << flags;
    }
    for (auto [preview, expected] :
         {std::pair{"true", true}, {R"("TRUE")", true}, {R"("false")", false}, {"1", true}})
        EXPECT_EQ(onlySkin(std::string(R"({"skin": "a", "preview": )") + preview + "}")->isPreview, expected);

    auto styled = onlySkin(R"({"skin": "a", "style": {"header_text": "#1", "header_colour": "#00FF00"}})");
    EXPECT_EQ(styled->headerStyleText(), "#1");
    EXPECT_EQ(styled->style("header_colour"), 0x00FF00u);
    EXPECT_FALSE(styled->style("frame_colour"));

    auto control = onlySkin(R"({"skin": "a", "icon": {"url": "//i/a", "width": 512, "height": 384}})", true);
    EXPECT_EQ(control->getIconURL(75), "https://i/a=s384");
    EXPECT_EQ(onlySkin(R"({"skin": "a", "icon": {"75%": "https://i/a.png"}})")->getIconURL(75),
              "https://i/a.png");
    EXPECT_EQ(onlySkin(R"({"skin": "a"})")->getIconURL(), "");
}

TEST_F(SlotsTest, WideAndTallTilesBeginAColumn) {
    const std::pair<const char*, const char*> cases[] = {{"S1 T1 S2 Q1 S3 S4 S5 ", "S1 S2 T1 Q1 S3 S4 S5 "},
                                                         {"S1 T1 T2 S2 S3 ", "S1 S2 T1 T2 S3 "},
                                                         {"T1 S1 S2 Q1 ", "T1 S1 S2 Q1 "},
                                                         {"S1 S2 S3 T1 Q1 S4 ", "S1 S2 S3 S4 T1 Q1 "},
                                                         {"S1 T1 ", "S1 T1 "},
                                                         {"S1 T1 S2 ", "S1 S2 T1 "}};
    for (auto [given, sorted] : cases) {
        std::string entries;
        for (const char* at = given; *at; at += 3) {
            const char* size = *at == 'Q' ? "grid2x2" : *at == 'T' ? "grid1x2" : "";
            entries += std::string(entries.empty() ? "" : ",") + R"({"skin": ")" + at[0] + at[1] +
                       R"(", "flags": [")" + size + R"("]})";
        }
        apply(R"({"skins": [)" + entries + "]}");
        std::string order;
        for (const auto& slot : slots().slots()) order += slot->id() + " ";
        EXPECT_EQ(order, sorted);
    }
}

TEST_F(SlotsTest, AMachineKeepsItsMarksThroughARefresh) {
    apply(R"({"skins": [{"skin": "a", "minimum_level": 3}, {"skin": "b"}, {"skin": "c"}]})");
    EXPECT_EQ(witness->take(), "rebuild ");
    auto a = slots().getSlotById("a"), c = slots().getSlotById("c");
    a->isRecentlyUnlocked = true;
    apply(R"({"flags": {"doublexpglobal": 1},
              "skins": [{"skin": "a", "minimum_level": 4}, {"skin": "c", "flags": ["tessel"]}]})");
    EXPECT_EQ(slots().getSlotById("a"), a);
    EXPECT_EQ(slots().getRecentlyUnlockedSlots().size(), 1u);
    EXPECT_EQ(slots().getSlotByLevel(4), a);
    EXPECT_TRUE(a->metaDataObject->hasFlag("doublexp"));
    EXPECT_FALSE(slots().containsSlot("b"));
    EXPECT_FALSE(slots().getSlotById("c") == c) << "it runs in a web view now";
    EXPECT_FALSE(slots().getSlotById("c")->isDownloaded()) << "without a wrapper";
}

TEST_F(SlotsTest, AServiceWithoutAnIntervalIsAskedSoonAndThenSeldom) {
    auto& proxy = core.proxy<MetaDataProxy>();
    auto after = [&](rt::Ms given, rt::Ms expected) {
        auto metaData = rt::make<LobbyMetaData>();
        metaData->refreshInterval = given;
        proxy.setMetaData(metaData);
        world.run(expected - 100_ms);
        EXPECT_EQ(witness->take(), "") << given / 1_s;
        world.run(200_ms);
        EXPECT_EQ(witness->take(), "load ") << given / 1_s;
    };
    for (auto [given, expected] :
         {std::pair{0_s, 1_s}, {0_s, 2_s}, {0_s, 3_s}, {0_s, 60_s}, {120_s, 120_s}, {0_s, 1_s}})
        after(given, expected);

    world.app.deactivate();
    proxy.metaData()->refreshInterval = 1_s;
    proxy.setMetaData(proxy.metaData());  // the answer comes after the player has left
    world.run(100_s);
    world.app.activate();
    world.run(0.9_s);
    EXPECT_EQ(witness->take(), "");
    world.run(0.2_s);
    EXPECT_EQ(witness->take(), "load ");
}
