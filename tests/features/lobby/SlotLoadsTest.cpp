#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "features/lobby/TileDownloads.hpp"
#include "kit/Witness.hpp"
#include "kit/World.hpp"
#include "kit/Zip.hpp"
#include "model/app/CachedData.hpp"
#include "model/machines/SlotLoads.hpp"
#include "runtime/file/File.hpp"
#include "runtime/file/Folders.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "services/native/WebServerInterface.hpp"
#include "services/network/FakeConnection.hpp"

using namespace kelo;

namespace {

// The machine "a" on a phone with Google Play.
struct SlotLoadsTest : testing::Test {
    SlotLoadsTest() {
        connection->addresses["CommonStaticAssetAddress"] = "https://files/";
        setCurrentLayout(DeviceLayout::PHONE);
        witness->hear(NotesLobby::REBUILD_LOBBY_ICONS, "rebuild")
            .hear(NotesLobby::REDRAW_LOBBY_ICON,
                  [](const Ref<ILobbyItemModel>& tile) {
                      return std::to_string(tile.as<SlotLobbyItemModel>()->loadProgress) + "%";
                  })
            .hear(NotesSlots::DOWNLOAD_SLOT_ERROR, "failed");
        core.add(witness);
        core.add(rt::make<MobileCachedDataProxy>());
        core.add(rt::make<LobbyIconsProxy>());
        core.add(rt::make<WebServerExtProxy>());
        core.add(rt::make<SlotLoadManagerProxy>());
        bindSlotLoads(core);
        bindTileDownloads(core);
        core.proxy<LobbyIconsProxy>().setLobbyItems(
            {rt::make<SlotLobbyItemModel>(slot, LobbySkinStyleSize::SQUARE, SlotLobbyItemModel::Marks{})},
            {});
        world.server.on("//files/", [](auto&) { return kit::FakeServer::Answer{.body = "file"}; });
    }
    ~SlotLoadsTest() override { setCurrentLayout({}); }
    void becomePage() {
        auto skin = rt::make<LobbyMetaDataSlotSkin>("a");
        skin->isTessel = true;
        skin->wrapperVersion = "1";
        slot = rt::make<TesselSlotModel>(skin, resolver);
        core.add(rt::make<ToolsExtProxy>());
        core.add(rt::make<WebPackagesProxy>());
        core.add(rt::make<SlotsProxy>());
        core.proxy<SlotsProxy>().setSlots({slot});
        // Each package holds an empty page.
        world.server.on("/static-", [](auto& request) {
            constexpr std::string_view HOST = "https://files/", GAMES = "static-games/",
                                       DIGEST = "da39a3ee5e6b4b0d3255bfef95601890afd80709";
            std::string page = request.address.substr(HOST.size());
            page = page.substr(0, page.rfind('/')) + "/index.html";
            if (page.starts_with(GAMES)) page.erase(0, GAMES.size());
            return kit::FakeServer::Answer{.body = request.address.ends_with(".zip")
                                                       ? kit::zipped({{page}})
                                                       : std::string(DIGEST) + "  " + page};
        });
    }
    std::string after(const rt::Note<Ref<IMobileSlotModel>>& note, rt::Ms time = 1_s) {
        core.send(note, slot);
        for (int i = 0; i < 10; ++i) world.run(time / 10);
        return witness->take();
    }

    kit::World world;
    rt::Core& core = rt::Core::get("lobby");
    Ref<FakeConnection> connection = rt::make<FakeConnection>();
    Ref<MobileAssetURLResolver> resolver = rt::make<MobileAssetURLResolver>(connection);
    Ref<IMobileSlotModel> slot = rt::make<AndroidSlotModel>(rt::make<LobbyMetaDataSlotSkin>("a"), resolver);
    Ref<kit::Witness> witness = rt::make<kit::Witness>();
};

}  // namespace

TEST_F(SlotLoadsTest, AMachineArrivesWhole) {
    std::string heard = after(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS);
    EXPECT_EQ(heard.substr(0, 8), "rebuild ");
    EXPECT_EQ(heard.substr(heard.size() - 5), "100% ");
    EXPECT_TRUE(slot->isDownloaded());
    EXPECT_TRUE(slot->isReadyAndNotYetPlayed);
    EXPECT_EQ(world.server.log.size(), 2u);
    after(NotesSlots::DOWNLOAD_SLOT);
    EXPECT_EQ(world.server.log.size(), 2u) << "it is there";

    after(NotesSlots::DELETE_SLOT_FROM_CACHE);
    EXPECT_FALSE(slot->isDownloaded());
}

TEST_F(SlotLoadsTest, AppleDevicesHaveItsCodeAlready) {
    const auto apple = rt::make<kit::FakeApp>(kit::APPLE);
    slot = rt::make<IosSlotModel>(rt::make<LobbyMetaDataSlotSkin>("a"), resolver);
    after(NotesSlots::DOWNLOAD_SLOT);
    EXPECT_TRUE(slot->isDownloaded());
    ASSERT_EQ(world.server.log.size(), 1u);
    EXPECT_NE(world.server.log[0].find("slot-zip-assets/assets_a_phone_png.-1.zip"), std::string::npos);
    after(NotesSlots::DELETE_SLOT_FROM_CACHE);
    EXPECT_FALSE(slot->isDownloaded());
}

// Each package takes two seconds to download.
TEST_F(SlotLoadsTest, ThePackageThatIsMissingIsTheWholeBar) {
    becomePage();
    const rt::Path game = slot->release().getTesselGameByVersion(),
                   wrapper = slot->release().getTesselWrapperByVersion();
    for (auto& [there, percent] : {std::pair{rt::Path(), 35}, {game, 50}, {wrapper, 50}}) {
        if (!there.text().empty()) rt::file::write(there / "index.html", {});
        world.server.answerInParts(".zip", 2, 1_s);
        after(NotesSlots::DOWNLOAD_SLOT, 1.5_s);
        EXPECT_EQ(core.proxy<SlotLoadManagerProxy>().getSlotLoadProgress(*slot), percent) << there.text();
        after(NotesSlots::CANCEL_SLOT_DOWNLOAD);
        for (const rt::Path& folder : {game, wrapper}) rt::file::removeTree(folder);
    }
}

TEST_F(SlotLoadsTest, AnOldWrapperStaysWhileAPageMayUseIt) {
    becomePage();
    const rt::Path old = tesselWrappersDirectory() / "0";
    rt::file::write(old / "index.html", {});
    const rt::Path half = tesselWrapperTempDirectory() / "social-wrapper.0.zip.tmp";
    rt::file::write(half, {});
    for (const bool isPlaying : {true, false}) {
        world.native.pages->on("webserver.is.running", [=](const rt::Value&) { return isPlaying; });
        after(NotesSlots::DOWNLOAD_SLOT);
        EXPECT_TRUE(slot->isDownloaded());
        EXPECT_EQ(rt::file::exists(old), isPlaying);
        EXPECT_EQ(rt::file::exists(half), isPlaying);
        after(NotesSlots::DELETE_SLOT_FROM_CACHE);
    }
}

// The new one may not be on the server yet, and the operator may take it back.
TEST_F(SlotLoadsTest, AnOldVersionStaysUntilTheNewOneIsComplete) {
    for (const bool isPage : {false, true}) {
        if (isPage) becomePage();
        after(NotesSlots::DOWNLOAD_SLOT);
        const auto old = slot->metaDataObject, newer = rt::make<LobbyMetaDataSlotSkin>("a");
        newer->isTessel = isPage;
        newer->skinVersion = newer->skinAssetVersion = newer->wrapperVersion = "new";
        const auto has = [&](const Ref<LobbyMetaDataSlotSkin>& version) {
            slot->metaDataObject = version;
            return slot->isDownloaded();
        };
        EXPECT_TRUE(has(old));
        EXPECT_FALSE(has(newer));
        world.server.refuse(isPage ? "social-wrapper.new.zip" : "assets", kit::FakeServer::ALWAYS);
        after(NotesSlots::DOWNLOAD_SLOT, 100_s);
        EXPECT_TRUE(has(old));
        EXPECT_FALSE(has(newer));
        world.server.mend();
        after(NotesSlots::DOWNLOAD_SLOT);
        EXPECT_TRUE(has(newer));
        EXPECT_FALSE(has(old)) << "it would only take up room";
    }
}

TEST_F(SlotLoadsTest, AServerMayPauseForLong) {
    world.server.answerInParts("//files/", 2, 55_s, 2);
    after(NotesSlots::DOWNLOAD_SLOT, 300_s);
    EXPECT_TRUE(slot->isDownloaded());
    EXPECT_EQ(world.server.log.size(), 2u);
}

TEST_F(SlotLoadsTest, WhatFailsOrIsCancelledLeavesNothingUnderWay) {
    world.server.refuse("assets", kit::FakeServer::ALWAYS);
    std::string heard = after(NotesSlots::DOWNLOAD_SLOT, 100_s);
    EXPECT_NE(heard.find("0% failed "), heard.npos) << heard;
    auto& loads = core.proxy<SlotLoadManagerProxy>();
    EXPECT_FALSE(loads.containsLoadForSlot(*slot));

    world.server.mend();
    world.server.staySilent("assets");
    after(NotesSlots::DOWNLOAD_SLOT);
    EXPECT_TRUE(loads.containsLoadForSlot(*slot));
    EXPECT_EQ(after(NotesSlots::CANCEL_SLOT_DOWNLOAD), "0% ");
    EXPECT_FALSE(loads.containsLoadForSlot(*slot));
    after(NotesSlots::DOWNLOAD_SLOT);
    EXPECT_TRUE(slot->isDownloaded());
}

TEST_F(SlotLoadsTest, ANewVersionFollowsTheOneThatWasUnderWay) {
    world.server.delay("//files/", 1_s, 2);
    after(NotesSlots::DOWNLOAD_SLOT, 1.5_s);
    slot->metaDataObject = rt::make<LobbyMetaDataSlotSkin>("a");
    slot->metaDataObject->skinAssetVersion = "new";
    world.run(2_s);
    EXPECT_TRUE(slot->isDownloaded());
}

TEST_F(SlotLoadsTest, OnlyWhatThePlayerAwaitsIsLoadedOverMobileData) {
    world.server.staySilent("//files/", kit::FakeServer::ALWAYS);
    auto& loads = core.proxy<SlotLoadManagerProxy>();
    for (const auto* note : {&NotesSlots::DOWNLOAD_SLOT, &NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS}) {
        after(*note);
        loads.cancelAdvanceLoads();
        EXPECT_EQ(loads.containsLoadForSlot(*slot), note != &NotesSlots::DOWNLOAD_SLOT);
    }
}

TEST_F(SlotLoadsTest, AServerMayBeBusyForAMoment) {
    bool isBusy = true;
    world.server.on("//files/", [&](auto&) {
        return std::exchange(isBusy, false) ? kit::FakeServer::Answer{.status = 503}
                                            : kit::FakeServer::Answer{.body = "file"};
    });
    after(NotesSlots::DOWNLOAD_SLOT, 10_s);
    EXPECT_TRUE(slot->isDownloaded());
}

TEST_F(SlotLoadsTest, ATapMayComeWhileAnOlderVersionIsUnderWay) {
    world.server.delay("//files/", 2_s, 4);
    after(NotesSlots::DOWNLOAD_SLOT, 1_s);
    slot->metaDataObject = rt::make<LobbyMetaDataSlotSkin>("a");
    slot->metaDataObject->skinVersion = slot->metaDataObject->skinAssetVersion = "new";
    const std::string heard = after(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, 20_s);
    EXPECT_EQ(heard.find("failed"), heard.npos) << heard;
    EXPECT_TRUE(slot->isDownloaded());
}
