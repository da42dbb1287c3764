#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/slot/TesselBridge.hpp"
#include "kit/LogLines.hpp"
#include "runtime/file/File.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/value/Json.hpp"
#include "shell/growl/GrowlView.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "SlotInTheApp.hpp"

using namespace kelo;

namespace {

// A slot that is a web page. The test takes the part of the page.
struct WebSlot : kit::WholeApp {
    WebSlot() {  // the server only has the packages, because pictures take time
        const std::filesystem::path files = (rt::folders().temp / "static").text(),
                                    built = server::builtFiles().text();
        for (const char* folder : {"static-games", "static-assets"}) {
            std::filesystem::create_directories(files / folder);
            std::filesystem::copy(built / folder, files / folder, std::filesystem::copy_options::recursive);
        }
        rules = rt::make<server::Operator>(server::Operator::Options{
            .files = rt::Path(files.string()), .isDebug = true, .welcomesPlayers = false});
    }
    static const Ref<IMobileSlotModel> machine() {
        return lobby().proxy<SlotsProxy>().getSlotById("paperparade");
    }
    void download() {
        lobby().send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, machine());
        await("the packages", [] { return machine()->isReadyAndNotYetPlayed; });
    }
    void select() {
        lobby().send(NotesLobby::SLOT_ICON_SELECTED,
                     lobby().proxy<LobbyIconsProxy>().getSlotItem("paperparade"));
        world.run(2_s);
    }
    static double xp() { return lobby().proxy<LevelProgressProxy>().levelProgress()->currentXp; }
    auto& page() { return world.native.tools->webView; }
    void say(const char* event, const rt::Value& payload = {}) {
        world.native.tools->navigate("tessel://outgoing/" + encodedUri(rt::json::write(rt::Value::map(
                                                                {{"event", event}, {"payload", payload}}))));
        world.run(1_s);
    }
    void ask(const char* event, const char* id, int coinSize = 4000) {
        say("socialServerRequest", rt::Value::map({{"event", event},
                                                   {"gameSkin", "paperparade"},
                                                   {"coinSize", coinSize},
                                                   {"numberOfCoins", "1"},
                                                   {"requestId", id}}));
    }
    int framesPerSecond() {
        struct Counter : rt::Object {
            int frames = 0;
        };
        auto counter = rt::make<Counter>();
        world.loop.sigFrame.add(counter.get(), [&] { ++counter->frames; });
        world.run(4_s);
        counter->close();
        return counter->frames / 4;
    }
    std::string heard() {  // all scripts that the page got since the last call
        std::string all;
        for (const std::string& script : std::exchange(page()->scripts, {})) all += script + "\n";
        return all;
    }
    bool hasHeard(std::initializer_list<const char*> words) {
        const std::string all = heard();
        return std::all_of(words.begin(), words.end(),
                           [&](const char* word) { return all.find(word) != all.npos; });
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, WebSlot, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(WebSlot, ArrivesAlthoughAnotherOneNeedsADifferentWrapper) {
    reachLobby();
    world.server.answerInParts("social-wrapper.1.zip", 4, 1_s);
    lobby().send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, machine());
    world.run(2_s);
    const auto skin = rt::make<LobbyMetaDataSlotSkin>("other");
    skin->isTessel = true;
    skin->wrapperVersion = "2";
    lobby().send(NotesSlots::DOWNLOAD_SLOT, Ref<IMobileSlotModel>(rt::make<TesselSlotModel>(
                                                skin, lobby().proxy<MobileSessionProxy>().assetUrlResolver)));
    await("the packages", [] { return machine()->isReadyAndNotYetPlayed; });
}

TEST_P(WebSlot, IsDownloadedAndPlayedInTheWebView) {
    reachLobby();
    download();
    select();
    ASSERT_TRUE(isIn(GameState::PLAYING_TESSEL_SLOT));
    EXPECT_NE(page()->visited.at(0).find("gameKey=paperparade"), std::string::npos);
    EXPECT_NE(page()->visited.at(0).find("operator=zuvovidiraz"), std::string::npos);
    ask("Handshake", "1");
    EXPECT_TRUE(hasHeard({"%22requestId%22:%221%22", "AppNotificationPending", "soundOn"}));
    EXPECT_LT(page()->viewPort["y"].toReal(), -100) << "out of sight";
    say("gameReady");
    EXPECT_GT(page()->viewPort["y"].toReal(), 0);
    EXPECT_TRUE(hasHeard({"focusOn"}));
    EXPECT_EQ(framesPerSecond(), 1) << "the page has the device to itself";

    const auto& player = *rules->player().profile;
    const double before = player.Coins;
    ask("Spin", "2");
    EXPECT_TRUE(hasHeard({"%22requestId%22:%222%22"}));
    EXPECT_NE(player.Coins, before);
    say("updateBalance");
    EXPECT_EQ(lobby().proxy<BalanceProxy>().balance(), player.Coins);
    EXPECT_EQ(xp(), 0) << "the game still shows the win";
    say("gameNotBusy");
    EXPECT_EQ(xp(), player.Xp);
    EXPECT_GT(xp(), 0);
    const double spun = player.Coins;
    ask("Spin", "");
    EXPECT_EQ(player.Coins, spun) << "nobody could tell the page of it";
    ask("Spin", "3", 1'000'000'000);
    EXPECT_TRUE(hasHeard({"%22requestId%22:%223%22", "InsufficientFundsEvent"}));

    for (int i = 0; i < 2; ++i) {  // the first one closes the message
        app->back();
        world.run(1_s);
    }
    EXPECT_TRUE(isIn(GameState::LOBBY));
    EXPECT_FALSE(page());
    EXPECT_GT(framesPerSecond(), 50);
}

TEST_P(WebSlot, ComesAnewWhenItIsDamaged) {
    reachLobby();
    download();
    for (const rt::Path& folder : {machine()->release().getTesselGameByVersion(),
                                   machine()->release().getTesselWrapperByVersion() / "social-wrapper"}) {
        rt::file::write(folder / "index.html", {});
        select();
        EXPECT_TRUE(isIn(GameState::LOBBY));
        await("the package", [] { return machine()->isDownloaded(); });
        select();
        EXPECT_TRUE(isIn(GameState::PLAYING_TESSEL_SLOT));
        lobby().send(NotesViewState::GO_TO_LOBBY_SCREEN);
        world.run(1_s);
    }
}

TEST_P(WebSlot, NamesAPackageThatArrivesDamaged) {
    reachLobby();
    world.server.on(".zip", [](auto&) { return kit::FakeServer::Answer{.body = "damaged"}; });
    kit::LogLines log;
    lobby().send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, machine());
    awaitSight("OK");
    const std::string lines = log.take(), address = rt::quoted(machine()->slotUrl());
    EXPECT_NE(lines.find("Load failed [Url: " + address + ", Error: [#9002]: TESSEL GAME PROCESS ERROR]"),
              lines.npos)
        << lines;
}

TEST_P(WebSlot, IsQuotedWhenItSaysWhatNobodyUnderstands) {
    reachLobby();
    download();
    select();
    kit::LogLines log;
    say("cheer", rt::Value::map({{"token", "sesame"}}));
    const std::string
        lines = log.take(),
        line = R"(Unhandled message from Tessel slot. [{"event":"cheer","payload":{"token":"[secret]"}}])";
    EXPECT_NE(lines.find(line), lines.npos) << lines;
}

TEST_P(WebSlot, LeadsBackWhenNoPageComes) {
    reachLobby();
    download();
    kit::LogLines log;
    for (const bool isPortTaken : {false, true}) {
        if (isPortTaken)
            world.native.pages->on("webserver.is.running", [](const rt::Value&) { return false; });
        select();
        EXPECT_EQ(bool(page()), !isPortTaken) << "a stranger's server would hand out the page";
        if (!isPortTaken) {
            app->deactivate();
            world.loop.sleep(60_s);
            app->activate();
            world.run(40_s);
            EXPECT_FALSE(screen.find("OK")) << "the time away doesn't count";
            world.run(6_s);
        }
        const std::string lines = log.take();
        EXPECT_NE(lines.find("Slot [" + machine()->id() +
                             (isPortTaken ? "] got no page" : "] never got its page ready")),
                  lines.npos)
            << lines;
        screen.tap("OK");
        world.run(1_s);
        EXPECT_TRUE(isIn(GameState::LOBBY));
    }
}

TEST_P(WebSlot, IsNotSeenBeforeItIsReadyOrBehindAToast) {
    reachLobby();
    download();
    auto showToast = [] {
        auto& assets = *lobby().proxy<MobileAssetsManagerProxy>().assetManager;
        auto toast = rt::make<BaseGrowlMediator>(rt::make<BaseSlotsGrowlView>(assets));
        lobby().proxy<GrowlProxy>().addGrowl(toast);
        return toast;
    };
    auto isSeen = [&] { return page()->viewPort["y"].toReal() > 0; };
    auto first = showToast();
    select();
    auto second = showToast();
    for (const auto& toast : {first, second}) lobby().proxy<GrowlProxy>().removeGrowl(toast);
    EXPECT_FALSE(isSeen());
    say("gameReady");
    EXPECT_TRUE(isSeen());
    auto third = showToast();
    EXPECT_FALSE(isSeen());
    lobby().proxy<GrowlProxy>().removeGrowl(third);
    EXPECT_TRUE(isSeen());
    lobby().send(NotesGlass::ENABLE_PAYMENTS_GLASS);
    EXPECT_FALSE(isSeen());
    lobby().send(NotesGlass::DISABLE_PAYMENTS_GLASS);
    EXPECT_TRUE(isSeen());
}

TEST_P(WebSlot, StaysAwayWhenThePlayerLeavesWhileItsFilesAreChecked) {
    reachLobby();
    download();
    lobby().send(NotesLobby::SLOT_ICON_SELECTED, lobby().proxy<LobbyIconsProxy>().getSlotItem("paperparade"));
    ASSERT_TRUE(isIn(GameState::PLAYING_TESSEL_SLOT));
    lobby().send(NotesViewState::GO_TO_LOBBY_SCREEN);
    world.run(3_s);
    EXPECT_TRUE(isIn(GameState::LOBBY));
    EXPECT_FALSE(lobby().proxy<MobileActiveSlotModuleProxy>().isActiveSlot() || page());
}

TEST_P(WebSlot, OwesThePlayerNothingWhenItIsLeftOrBeginsAnew) {
    reachLobby();
    download();
    select();
    ask("Handshake", "1");
    say("gameReady");
    const auto& player = *rules->player().profile;
    for (const bool isLeft : {false, true}) {
        ask("Spin", "2");
        if (isLeft)
            lobby().send(NotesViewState::GO_TO_LOBBY_SCREEN);
        else
            lobby().send(NotesSlots::RESET_SLOT, 100_ms);
        world.run(500_ms);
        EXPECT_EQ(lobby().proxy<BalanceProxy>().balance(), player.Coins);
        EXPECT_EQ(xp(), player.Xp);
    }
}
